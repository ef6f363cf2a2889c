#include "localserver/features/Crossing.h"

#include "localserver/accounts/SecretHash.h"
#include "localserver/features/Sights.h"
#include "localserver/game/GameServer.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/net/Listener.h"

namespace game::server {

Crossing::Crossing(const Services& services)
    : world_(services.world),
      accounts_(services.accounts),
      scenes_(services.scenes),
      sights_(services.features.Get<Sights>(services)),
      crossPort_(services.game.Cross().Port()) {
    Router& router = services.router;
    const int homePort = services.game.Home().Port();
    router.On<MsgCrossServerRequest>(Stage::Playing,
                                     [this](Connection& c, const auto&) { SendOver(c); });
    router.On<MsgEnterCrossGameExRequest>(Stage::Connected,
                                          [this](Connection& c, const auto& m) { Arrive(c, m); });
    router.On<MsgBackToServerRequest>(
        Stage::Playing, [this, homePort](Connection& connection, const auto&) {
            connection.Send(MsgBackToServerResponse{
                .ServerID = world_.home.id, .ip = kLoopback, .port = homePort});
        });
}

void Crossing::SendOver(Connection& connection) {
    const std::int64_t token = tokens_[connection.characterId] = NewToken();
    connection.Send(MsgUpdPlayerPropsDataNotify{world_.Id("EntityProp.attr_cross_token"), token});
    connection.Send(
        MsgCrossServerResponse{.ServerID = world_.cross.id, .ip = kLoopback, .port = crossPort_});
}

void Crossing::Arrive(Connection& connection, const MsgEnterCrossGameExRequest& request) {
    if (!connection.isCross) throw BadBytes("MsgEnterCrossGameExRequest came to the home server");
    const auto token = tokens_.find(request.pid);
    const auto character = accounts_.Find(request.pid);
    if (token == tokens_.end() || token->second != request.token || !character) {
        return connection.Send(MsgEnterCrossGameExResponse{Code(ErrorCode::AccountTokenIsInvalid)});
    }
    connection.accountId = character->accountId;
    sights_.Send(connection, *character);
    connection.Send(MsgEnterCrossGameExResponse{});
    scenes_.Begin(connection, character->id);
}

}  // namespace game::server
