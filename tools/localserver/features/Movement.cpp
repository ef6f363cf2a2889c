#include "localserver/features/Movement.h"

#include <cstdint>

#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/wire/Messages.h"

namespace game::server {

Movement::Movement(const Services& services) : world_(services.world), scenes_(services.scenes) {
    Router& router = services.router;
    const auto move = [this](Connection& c, const auto& m) { Move(c, m.sceneid, m.posx, m.posy); };
    router.On<MsgPlayerRunRequest>(Stage::Playing, move);
    router.On<MsgPlayerStopMoveRequest>(Stage::Playing, move);
    router.On<MsgEntityTurnRequest>(Stage::Playing,
                                    [this](Connection& c, const auto& m) { Turn(c, m.dir); });
    router.On<MsgEnterSceneRequest>(Stage::Playing,
                                    [this](Connection& c, const auto& m) { UsePortal(c, m.sid); });
}

void Movement::UsePortal(Connection& connection, int portal) {
    const auto found = world_.portals.find(portal);
    if (found == world_.portals.end()) {
        return connection.Send(MsgEnterSceneResponse{static_cast<int>(ErrorCode::InvalidScene)});
    }
    connection.Send(MsgEnterSceneResponse{});
    scenes_.Transfer(scenes_.PlayerOf(connection), found->second);
}

void Movement::Move(Connection& connection, int scene, int hundredthsX, int hundredthsY) {
    Player& player = scenes_.PlayerOf(connection);
    // A request that was in flight while the scene changed is about the old one.
    if (scene != player.character.scene) return;
    player.character.x = static_cast<std::int16_t>(hundredthsX / 100);
    player.character.y = static_cast<std::int16_t>(hundredthsY / 100);
    if (const auto run = world_.IdOf("SceneProp.Avatar_Run")) {
        scenes_.TellOthers(player, MsgEntityMoveNotify{.eid = player.entityId,
                                                       .movetype = *run,
                                                       .posx = player.character.x,
                                                       .posy = player.character.y,
                                                       .dir = player.character.direction});
    }
}

void Movement::Turn(Connection& connection, int direction) {
    Player& player = scenes_.PlayerOf(connection);
    player.character.direction = static_cast<std::int16_t>(direction);
    scenes_.TellOthers(player, MsgEntityTurnNotify{player.entityId, player.character.direction});
}

}  // namespace game::server
