#include "localserver/features/Loot.h"

#include <fmt/format.h>

#include <string>
#include <vector>

#include "localserver/Arguments.h"
#include "localserver/Control.h"
#include "localserver/features/Bag.h"
#include "localserver/features/Fights.h"
#include "localserver/features/Progress.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/sim/Simulation.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

constexpr double kFallSeconds = 0.8;  // clients show a kill only when the blow lands
constexpr double kLyingSeconds = 90;
constexpr float kScatter = 7;  // cells
constexpr float kReach = 12;

}  // namespace

Loot::Loot(const Services& services)
    : world_(services.world),
      sim_(services.sim),
      bag_(services.features.Get<Bag>(services)),
      progress_(services.features.Get<Progress>(services)) {
    Scenes& scenes = services.scenes;
    services.features.Get<Fights>(services).OnDeath(
        [this, &scenes](const Entity& victim, const Entity* killer) {
            Player* player = killer ? scenes.PlayerOf(*killer) : nullptr;
            if (player && victim.kind == EntityKind::Monster) Reward(*player, victim);
        });
    services.router.On<MsgFetchItemRequest>(
        Stage::Playing, [this, &scenes](Connection& c, const auto& m) {
            const Entity* drop = sim_.Find(m.eid);
            const ErrorCode error = PickUp(scenes.PlayerOf(c), drop);
            c.Send(MsgFetchItemResponse{Code(error), m.eid});
            if (error == ErrorCode::Success) sim_.Remove(*drop);
        });
    services.control.On("drop", [this](Arguments words) {
        const Entity& me = sim_.Named("me");
        const int item = words.Int();
        world_.items.Get(item);
        Drop(me, {item}, me.cell + Cell{words.Next<float>(), words.Next<float>()}, /*radius=*/0);
        return "ok";
    });
}

void Loot::Reward(Player& killer, const Entity& monster) const {
    const MonsterRow& row = world_.monsters.Get(monster.staticId);
    std::vector<int> items;
    for (const auto& [item, percent] : row.drops) {
        if (sim_.dice.Chance(percent)) items.push_back(item);
    }
    progress_.AddExperience(killer, row.experience);
    progress_.AddCurrency(killer, "money", row.money);
    if (items.empty()) return;
    sim_.After(kFallSeconds, killer.entity,
               [this, items, at = Place{monster.scene, monster.cell}](const Entity& owner) {
                   if (owner.scene == at.scene) Drop(owner, items, at.cell, kScatter);
               });
}

void Loot::Drop(const Entity& owner, const std::vector<int>& items, Cell origin,
                float radius) const {
    std::string ids;
    for (const int item : items) {
        const Entity& drop = sim_.Add({.kind = EntityKind::Drop,
                                       .staticId = item,
                                       .scene = owner.scene,
                                       .cell = sim_.FreeCellNear(owner.scene, origin, radius),
                                       .owner = owner.id,
                                       .count = 1,
                                       .origin = origin});
        sim_.After(kLyingSeconds, drop, [this](const Entity& left) { sim_.Remove(left); });
        ids += fmt::format("{}{}", ids.empty() ? "" : "#", drop.id);
    }
    sim_.ShowNew();
    owner.connection->Send(MsgFuncDataNotify{
        .funcid = world_.Id("FuncProp.EquipBase_SendAutoFetchEids"), .datas = ids});
}

ErrorCode Loot::PickUp(Player& player, const Entity* drop) const {
    const Entity& entity = player.entity;
    if (!drop || drop->kind != EntityKind::Drop || drop->owner != entity.id ||
        drop->scene != entity.scene) {
        return ErrorCode::InvalidEntity;
    }
    if (!entity.IsAlive()) return ErrorCode::PlayerisDead;
    if (Distance(entity.cell, drop->cell) > kReach) return ErrorCode::NotInRegion;
    return bag_.Add(player, drop->staticId, drop->count) ? ErrorCode::Success
                                                         : ErrorCode::Item_BagisFull;
}

}  // namespace game::server
