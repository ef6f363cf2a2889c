#include "localserver/features/Revival.h"

#include <cstdint>

#include "localserver/features/Fights.h"
#include "localserver/features/Movement.h"
#include "localserver/features/Vitals.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/sim/Simulation.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

constexpr double kFallSeconds = 1.5;
constexpr double kSafeSeconds = 5;
constexpr std::int16_t kOnTheSpot = 1;

}  // namespace

Revival::Revival(const Services& services)
    : world_(services.world),
      sim_(services.sim),
      fights_(services.features.Get<Fights>(services)),
      movement_(services.features.Get<Movement>(services)),
      vitals_(services.features.Get<Vitals>(services)) {
    const auto tellIfDead = [this](const Entity& victim, const Entity* killer) {
        if (!victim.connection) return;
        sim_.After(kFallSeconds, victim, [name = killer ? killer->name : ""](const Entity& dead) {
            if (!dead.IsAlive()) dead.connection->Send(MsgPlayerDeadInfoNotify{.killname = name});
        });
    };
    fights_.OnDeath(tellIfDead);
    // A change of map closes the death window.
    services.scenes.OnEnterScene([tellIfDead](const Player& player) {
        if (!player.entity.IsAlive()) tellIfDead(player.entity, nullptr);
    });
    services.router.On<MsgReviveEntityRequest>(
        Stage::Playing, [this, &scenes = services.scenes](Connection& c, const auto& request) {
            Revive(scenes.PlayerOf(c), request.type == kOnTheSpot);
        });
}

void Revival::Revive(Player& player, bool isOnTheSpot) const {
    Entity& entity = player.entity;
    if (entity.IsAlive()) {
        return player.connection->Send(
            MsgReviveEntityResponse{Code(ErrorCode::PlayerisAlive), entity.id});
    }
    entity.safeUntil = sim_.Now() + kSafeSeconds;
    fights_.ChangeHealth(entity, entity.maxHealth, "revive", &entity);
    vitals_.SetMana(entity, entity.maxMana);
    if (!isOnTheSpot) movement_.Bring(player, world_.maps.Get(entity.scene).arrival);
    sim_.TellAll(entity, MsgReviveEntityResponse{Code(ErrorCode::Success), entity.id, entity.scene,
                                                 entity.cell.X(), entity.cell.Y()});
}

}  // namespace game::server
