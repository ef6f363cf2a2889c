#include "localserver/features/Pets.h"

#include <algorithm>

#include "localserver/Arguments.h"
#include "localserver/Control.h"
#include "localserver/features/Fights.h"
#include "localserver/features/Functions.h"
#include "localserver/features/Progress.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/sim/Ground.h"
#include "localserver/sim/Simulation.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

// In cells.
constexpr float kHeel = 7;
constexpr float kLagsBehind = 12;
constexpr float kLost = 70;

constexpr double kFightSeconds = 3;  // for which it goes on after its owner's own last blow

}  // namespace

Pets::Pets(const Services& services)
    : world_(services.world),
      sim_(services.sim),
      fights_(services.features.Get<Fights>(services)),
      progress_(services.features.Get<Progress>(services)) {
    Scenes& scenes = services.scenes;
    scenes.OnEnterGame([this](const Player& player) {
        // Also 0: the client may have shown another character.
        player.connection->Send(MsgUpdPlayerPropsDataNotify{world_.Id("EntityProp.attr_pet_level"),
                                                            player.character.petLevel});
    });
    scenes.OnEnterScene([this](Player& player) {
        sim_.SetAttribute(player.entity, "attr_pet_level", player.character.petLevel);
        if (world_.pets.contains(player.character.pet)) Give(player.entity, player.character.pet);
    });
    sim_.OnTick([this] {
        for (Entity* pet : sim_.Watched(EntityKind::Pet)) Think(*pet);
    });
    services.control.On("pet", [this, &scenes](Arguments words) {
        Adopt(scenes.First(), words.Int());
        return "ok";
    });
    services.features.Get<Functions>(services).On(
        "feed_pet", [this](Player& player, const auto&) { return Feed(player); });
}

void Pets::Adopt(Player& player, int pet) const {
    Give(player.entity, pet);
    Character& character = player.character;
    character.pet = pet;
    character.petLevel = std::max(character.petLevel, 1);
    sim_.SetAttribute(player.entity, "attr_pet_level", character.petLevel);
}

ErrorCode Pets::Feed(Player& player) const {
    Character& character = player.character;
    if (!world_.pets.contains(character.pet)) return ErrorCode::InvalidEntity;
    const PetRow& row = world_.pets.Get(character.pet);
    if (character.petLevel >= row.levels) return ErrorCode::InvalidParam;
    const int price = row.meal * character.petLevel;
    if (character.money < price) return ErrorCode::NotEnoughMoney;
    progress_.AddCurrency(player, "money", -price);
    sim_.SetAttribute(player.entity, "attr_pet_level", ++character.petLevel);
    return ErrorCode::Success;
}

void Pets::Give(Entity& owner, int pet) const {
    const PetRow& row = world_.pets.Get(pet);
    const Entity* before = sim_.Find(static_cast<EntityId>(sim_.Attribute(owner, "attr_pet_eid")));
    if (before && before->kind == EntityKind::Pet) sim_.Remove(*before);
    Entity& entity = sim_.Add({.kind = EntityKind::Pet,
                               .staticId = pet,
                               .name = row.name,
                               .scene = owner.scene,
                               .cell = sim_.FreeCellNear(owner.scene, owner.cell, kHeel),
                               .direction = owner.direction,
                               .owner = owner.id,
                               .level = owner.level,
                               .health = 1,
                               .maxHealth = 1});
    sim_.SetSpeed(entity, owner.speed);
    sim_.SetAttribute(owner, "attr_pet_eid", entity.id);
}

void Pets::Think(Entity& pet) const {
    const Entity* owner = sim_.Find(pet.owner);
    if (!owner) return sim_.Remove(pet);
    if (!sim_.isLiving || sim_.Now() < pet.busyUntil) return;
    if (pet.speed != owner->speed) sim_.SetSpeed(pet, owner->speed);
    const PetRow& row = world_.pets.Get(pet.staticId);
    const auto meals =
        static_cast<int>(std::max<std::int64_t>(sim_.Attribute(*owner, "attr_pet_level") - 1, 0));
    pet.attack = owner->attack * (100 + row.growth * meals) / 100;
    if (Distance(pet.cell, owner->cell) > kLost)
        return sim_.Jump(pet, sim_.FreeCellNear(pet.scene, owner->cell, kHeel));

    const SkillRow& bite = world_.skills.Get(row.skill);
    const Entity* prey =
        sim_.Now() - owner->lastBlow < kFightSeconds ? sim_.Find(owner->target) : nullptr;
    const bool hasPrey = prey && prey->IsAlive() && prey->scene == pet.scene;
    if (hasPrey && Fights::IsInRange(pet, bite, *prey)) {
        if (fights_.IsReady(pet, bite)) fights_.Attack(pet, bite, *prey);
        return;
    }
    if (!hasPrey && pet.route.empty() && Distance(pet.cell, owner->cell) < kLagsBehind) return;
    const Cell to = Towards((hasPrey ? prey : owner)->cell, pet.cell, kHeel);
    if (sim_.GroundOf(pet).IsWalkable(to)) sim_.Walk(pet, to);
}

}  // namespace game::server
