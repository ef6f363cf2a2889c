#include "localserver/features/Login.h"

#include <string>
#include <vector>

#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"

namespace game::server {

Login::Login(const Services& services)
    : world_(services.world), accounts_(services.accounts), scenes_(services.scenes) {
    Router& router = services.router;
    router.On<MsgEnterServerRequest>(Stage::Connected,
                                     [this](Connection& c, const auto& m) { EnterServer(c, m); });
    router.On<MsgCreatePlayerRequest>(
        Stage::Listed, [this](Connection& c, const auto& m) { CreateCharacter(c, m); });
    router.On<MsgEnterGameRequest>(Stage::Listed,
                                   [this](Connection& c, const auto& m) { EnterGame(c, m.pid); });
}

void Login::EnterServer(Connection& connection, const MsgEnterServerRequest& request) {
    if (connection.isCross) throw BadBytes("MsgEnterServerRequest came to the cross server");
    if (connection.stage == Stage::Playing) throw BadBytes("MsgEnterServerRequest comes too late");
    if (!accounts_.IsTokenValid(request.aid, request.token)) {
        return connection.Send(
            MsgEnterServerResponse{static_cast<int>(ErrorCode::AccountTokenIsInvalid), {}});
    }
    connection.accountId = request.aid;
    connection.stage = Stage::Listed;
    MsgEnterServerResponse response;
    for (const Character& character : accounts_.CharactersOf(request.aid)) {
        response.PlayerList.emplace_back(PlayerInfo{.pid = character.id,
                                                    .level = character.level,
                                                    .PlayerName = character.name,
                                                    .Gender = character.gender,
                                                    .mclass = character.career,
                                                    .sid = world_.home.id,
                                                    .sceneid = character.scene},
                                         std::string());
    }
    connection.Send(response);
}

void Login::CreateCharacter(Connection& connection, const MsgCreatePlayerRequest& request) {
    const Place& start = world_.start;
    Character character{.accountId = connection.accountId,
                        .name = request.PlayerName,
                        .career = request.career,
                        .gender = request.gender,
                        .scene = start.scene,
                        .x = start.x,
                        .y = start.y,
                        .direction = start.direction};
    const ErrorCode error = accounts_.Create(character);
    connection.Send(MsgCreatePlayerResponse{static_cast<int>(error), character.id});
}

void Login::EnterGame(Connection& connection, std::int64_t characterId) {
    const auto character = accounts_.Find(characterId);
    if (!character || character->accountId != connection.accountId) {
        return connection.Send(MsgEnterGameResponse{static_cast<int>(ErrorCode::InvalidParam)});
    }
    connection.Send(MsgEnterGameResponse{});
    connection.Send(MsgPlayerEnterGameNotify{character->scene});
    scenes_.Begin(connection, character->id);
}

}  // namespace game::server
