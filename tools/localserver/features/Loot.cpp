#include "localserver/features/Loot.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "localserver/Arguments.h"
#include "localserver/Control.h"
#include "localserver/features/Bag.h"
#include "localserver/features/Fights.h"
#include "localserver/features/Progress.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/sim/Ground.h"
#include "localserver/sim/Simulation.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

constexpr double kFallSeconds = 0.8;  // clients show a kill only when the blow lands
constexpr double kLyingSeconds = 90;
// In cells.
constexpr float kScatter = 7;
constexpr float kRowStep = 10;  // the names of several drops stand one below the other
constexpr float kRowScatter = 2;
constexpr float kReach = 12;

}  // namespace

Loot::Loot(const Services& services)
    : world_(services.world),
      scenes_(services.scenes),
      sim_(services.sim),
      bag_(services.features.Get<Bag>(services)),
      progress_(services.features.Get<Progress>(services)) {
    services.features.Get<Fights>(services).OnVictory(
        [this](Player& player, const Entity& monster) { Reward(player, monster); });
    services.router.On<MsgFetchItemRequest>(Stage::Playing, [this](Connection& c, const auto& m) {
        const Entity* drop = sim_.Find(m.eid);
        const ErrorCode error = PickUp(scenes_.PlayerOf(c), drop);
        c.Send(MsgFetchItemResponse{Code(error), m.eid});
        if (error == ErrorCode::Success) Remove(*drop);
    });
    scenes_.OnEnterScene([this](const Player& player) { HandOver(player); });
    services.control.On("drop", [this](Arguments words) {
        const Player& me = scenes_.First();
        const int item = words.Int();
        world_.items.Get(item);
        const Cell offset{words.Next<float>(), words.Next<float>()};
        Drop(me.character.id, {item}, {me.entity.scene, me.entity.cell + offset}, /*radius=*/0);
        return "ok";
    });
}

void Loot::Reward(Player& player, const Entity& monster) {
    const MonsterRow& row = world_.monsters.Get(monster.staticId);
    std::vector<int> items;
    for (const auto& [item, percent] : row.drops) {
        if (sim_.dice.Chance(percent)) items.push_back(item);
    }
    progress_.AddExperience(player, row.experience);
    progress_.AddCurrency(player, "money", row.money);
    if (items.empty()) return;
    sim_.After(kFallSeconds,
               [this, items, character = player.character.id,
                at = Place{monster.scene, monster.cell}] { Drop(character, items, at, kScatter); });
}

void Loot::Drop(std::int64_t character, const std::vector<int>& items, const Place& origin,
                float radius) {
    const auto players = scenes_.Players();
    const auto owner = std::ranges::find(players, character,
                                         [](const Player& player) { return player.character.id; });
    std::vector<EntityId> drops;
    float row = -kRowStep * static_cast<float>(items.size() - 1) / 2;
    for (const int item : items) {
        const Cell aside = origin.cell + Cell{0, std::exchange(row, row + kRowStep)};
        const Cell place =
            world_.GroundOf(origin.scene).IsFree(origin.cell, aside) ? aside : origin.cell;
        const Entity& drop =
            sim_.Add({.kind = EntityKind::Drop,
                      .staticId = item,
                      .scene = origin.scene,
                      .cell = sim_.FreeCellNear(origin.scene, place,
                                                items.size() > 1 ? kRowScatter : radius),
                      .owner = owner != players.end() ? (*owner).entity.id : EntityId{},
                      .count = 1,
                      .origin = origin.cell});
        heirs_[drop.id] = character;
        sim_.After(kLyingSeconds, drop, [this](const Entity& left) { Remove(left); });
        drops.push_back(drop.id);
    }
    sim_.ShowNew();
    if (owner != players.end() && (*owner).entity.scene == origin.scene) Announce(*owner, drops);
}

void Loot::HandOver(const Player& player) {
    std::vector<EntityId> drops;
    for (const auto& [id, character] : heirs_) {
        Entity* drop = sim_.Find(id);
        if (!drop || character != player.character.id) continue;
        drop->owner = player.entity.id;
        if (drop->scene == player.entity.scene) drops.push_back(id);
    }
    if (!drops.empty()) Announce(player, drops);
}

void Loot::Announce(const Player& owner, const std::vector<EntityId>& drops) const {
    owner.connection->Send(
        MsgFuncDataNotify{.funcid = world_.Id("FuncProp.EquipBase_SendAutoFetchEids"),
                          .datas = fmt::format("{}", fmt::join(drops, "#"))});
}

void Loot::Remove(const Entity& drop) {
    heirs_.erase(drop.id);
    sim_.Remove(drop);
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
