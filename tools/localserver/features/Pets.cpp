#include "localserver/features/Pets.h"

#include "localserver/Arguments.h"
#include "localserver/Control.h"
#include "localserver/features/Fights.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/sim/Ground.h"
#include "localserver/sim/Simulation.h"

namespace game::server {

namespace {

// In cells.
constexpr float kHeel = 7;
constexpr float kLagsBehind = 12;
constexpr float kLost = 70;

constexpr double kFightSeconds = 3;  // for which it goes on after its owner's last blow

}  // namespace

Pets::Pets(const Services& services)
    : world_(services.world), sim_(services.sim), fights_(services.features.Get<Fights>(services)) {
    Scenes& scenes = services.scenes;
    scenes.OnEnterScene([this](Player& player) {
        if (world_.pets.contains(player.character.pet)) Give(player.entity, player.character.pet);
    });
    sim_.OnTick([this] {
        for (Entity* pet : sim_.Watched(EntityKind::Pet)) Think(*pet);
    });
    services.control.On("pet", [this, &scenes](Arguments words) {
        Player& player = scenes.First();
        const int pet = words.Int();
        Give(player.entity, pet);
        player.character.pet = pet;
        return "ok";
    });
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
    pet.attack = owner->attack;
    if (Distance(pet.cell, owner->cell) > kLost)
        return sim_.Jump(pet, sim_.FreeCellNear(pet.scene, owner->cell, kHeel));

    const SkillRow& bite = world_.skills.Get(world_.pets.Get(pet.staticId).skill);
    const Entity* prey =
        sim_.Now() - owner->lastFight < kFightSeconds ? sim_.Find(owner->target) : nullptr;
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
