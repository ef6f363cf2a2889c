#include "localserver/features/Countdowns.h"

#include "localserver/features/Monsters.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/sim/Simulation.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

constexpr double kLongestRestSeconds = 30;  // for a client that never reports

}  // namespace

Countdowns::Countdowns(const Services& services) : world_(services.world), sim_(services.sim) {
    services.features.Get<Monsters>(services);  // first they end their fights, or go on with them
    services.scenes.OnEnterScene([this](const Player& player) { Announce(player); });
    services.router.On<MsgSceneCountDownOverRequest>(
        Stage::Playing, [this, &scenes = services.scenes](Connection& connection, const auto&) {
            RestBosses(scenes.PlayerOf(connection).entity.scene, 0);
            connection.Send(MsgSceneCountDownOverResponse{});
        });
}

void Countdowns::Announce(const Player& player) const {
    const int scene = player.entity.scene;
    const int seconds = world_.maps.Get(scene).countdownSeconds;
    if (seconds == 0 || !sim_.IsAlone(player.entity) || !RestBosses(scene, kLongestRestSeconds))
        return;
    player.connection->Send(
        MsgUpdSceneProps32Notify{world_.Id("SceneProp.scene_count_down"), seconds});
}

bool Countdowns::RestBosses(int scene, double seconds) const {
    bool hasBoss = false;
    for (Entity* monster : sim_.InScene(scene, EntityKind::Monster)) {
        if (!monster->IsAlive() || !world_.monsters.Get(monster->staticId).isBoss) continue;
        const bool isFighting = !monster->hurtBy.empty();  // it has waited for who is back
        monster->busyUntil = sim_.Now() + (isFighting ? 0 : seconds);
        hasBoss = hasBoss || !isFighting;
    }
    return hasBoss;
}

}  // namespace game::server
