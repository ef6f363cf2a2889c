#include "localserver/features/Vitals.h"

#include <algorithm>
#include <map>
#include <optional>
#include <string>
#include <utility>

#include "localserver/Arguments.h"
#include "localserver/Control.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/sim/Simulation.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

constexpr double kRestSeconds = 5;  // after a fight, until health comes back

/// At least 1.
int Percent(int percent, int whole) { return std::max(1, whole * percent / 100); }

}  // namespace

Vitals::Vitals(const Services& services)
    : world_(services.world), scenes_(services.scenes), sim_(services.sim) {
    scenes_.OnEnterGame([this](Player& player) { Begin(player); });
    scenes_.OnEnterScene([this](const Player& player) { SendBars(player.entity); });
    sim_.Every(1, [this] { Regenerate(); });
    services.control.On("wear", [this](Arguments words) {
        Entity& entity = sim_.Named(words.Word());
        const int item = words.Int();
        Dress(entity, world_.items.Get(item).kind, item);
        return "ok";
    });
}

void Vitals::Begin(Player& player) const {
    Entity& entity = player.entity;
    Compute(player);
    entity.health = entity.maxHealth;
    entity.mana = entity.maxMana;
    // A broken line heals nobody in the midst of a fight, and is no rest while the fight waits.
    if (const std::optional<Absence> absence = scenes_.AbsenceOf(player.character.id)) {
        entity.health = std::min(absence->health, entity.maxHealth);
        entity.mana = std::min(absence->mana, entity.maxMana);
        entity.lastFight = sim_.Now() + Scenes::kLoadingSeconds - absence->restSeconds;
    }

    MsgUpdPlayerCombatDataAllNotify values;
    for (const auto& [name, value] : std::map<const std::string, int>{{"def", entity.defence},
                                                                      {"hp", entity.health},
                                                                      {"maxhp", entity.maxHealth},
                                                                      {"mp", entity.mana},
                                                                      {"maxmp", entity.maxMana}}) {
        const auto id = static_cast<std::size_t>(world_.Id("CombatProp.prop_show_" + name));
        values.combatdata.resize(std::max(values.combatdata.size(), id));
        values.combatdata[id - 1] = value;
    }
    player.connection->Send(values);
    player.connection->Send(
        MsgUpdPlayerPropsDataNotify{world_.Id("EntityProp.attr_player_wings"), entity.wings});
    player.connection->Send(MsgUpdPlayerPropsDataNotify{
        world_.Id("EntityProp.attr_attack_speed"), sim_.Attribute(entity, "attr_attack_speed")});
}

void Vitals::Compute(Player& player) const {
    Entity& entity = player.entity;
    const Character& character = player.character;
    const CallingRow& calling = world_.callings.Get(character.career);
    entity.level = character.level;
    entity.maxHealth = calling.health.At(entity.level);
    entity.maxMana = calling.mana.At(entity.level);
    entity.attack = calling.attack.At(entity.level);
    entity.defence = 0;
    for (const char* slot : {"Cloth", "Weapon", "Wing"}) {
        const int kind = world_.Id(std::string("ItemProp.ItemType_Equip_") + slot);
        const ItemRow* item = world_.items.Find(character.Worn(kind));
        Dress(entity, kind, item ? character.Worn(kind) : 0);
        if (!item) continue;
        entity.maxHealth += item->health;
        entity.attack += item->attack;
        entity.defence += item->defence;
    }
    entity.health = std::min(entity.health, entity.maxHealth);
}

void Vitals::Dress(Entity& entity, int kind, int item) const {
    int& worn = kind == world_.Id("ItemProp.ItemType_Equip_Cloth")  ? entity.cloth
                : kind == world_.Id("ItemProp.ItemType_Equip_Wing") ? entity.wings
                                                                    : entity.weapon;
    if (std::exchange(worn, item) == item || entity.scene == 0) return;
    sim_.TellAll(entity, MsgEntityEquipChangeNotify{entity.id, kind, item, /*status=*/item != 0});
}

void Vitals::Refresh(Player& player) const {
    Compute(player);
    SendBars(player.entity);
    player.connection->Send(MsgUpdPlayerCombatDataNotify{
        .type = world_.Id("CombatProp.prop_show_def"), .data = player.entity.defence});
}

void Vitals::LevelUp(Player& player) const {
    Entity& entity = player.entity;
    Compute(player);
    if (entity.IsAlive()) entity.health = entity.maxHealth;
    entity.mana = entity.maxMana;
    SendBars(entity);
    sim_.TellAll(entity, MsgSyncEntityLevelupNotify{entity.id, entity.maxHealth, entity.health,
                                                    entity.maxMana, entity.mana, entity.level});
}

void Vitals::SendBars(const Entity& entity) const {
    sim_.TellAll(entity, MsgEntityMaxHPChangeNotify{entity.id, entity.maxHealth, entity.health});
    sim_.TellAll(entity, MsgEntityMaxMPChangeNotify{entity.id, entity.maxMana, entity.mana});
}

void Vitals::SetMana(Entity& entity, int mana) const {
    mana = std::clamp(mana, 0, entity.maxMana);
    if (std::exchange(entity.mana, mana) == mana || !entity.connection) return;
    entity.connection->Send(MsgEntityMpChangeNotify{entity.id, mana});
}

void Vitals::Regenerate() const {
    if (!sim_.isLiving) return;
    for (Entity* entity : sim_.Watched(EntityKind::Player)) {
        if (!entity->IsAlive()) continue;
        const bool isResting = sim_.Now() - entity->lastFight > kRestSeconds;
        SetMana(*entity, entity->mana + Percent(isResting ? 5 : 2, entity->maxMana));
        if (!isResting || entity->health == entity->maxHealth) continue;
        entity->health =
            std::min(entity->maxHealth, entity->health + Percent(4, entity->maxHealth));
        sim_.TellAll(*entity,
                     MsgEntityMaxHPChangeNotify{entity->id, entity->maxHealth, entity->health});
    }
}

}  // namespace game::server
