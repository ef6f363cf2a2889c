#include "localserver/game/WorldCheck.h"

#include <fmt/format.h>

#include <exception>
#include <filesystem>
#include <map>

#include "localserver/game/TableCheck.h"
#include "localserver/game/World.h"
#include "localserver/sim/Ground.h"

namespace game::server {

namespace {

std::string Text(Cell cell) { return fmt::format("{}, {}", cell.x, cell.y); }

bool HasSource(const MapRow& map) { return std::filesystem::exists(map.ground->SourceFile()); }

void CheckMap(const World& world, int id, const MapRow& map, TableCheck& check) {
    if (!HasSource(map)) {
        return check.Tell(id, "source", fmt::format("there is no {}", map.ground->SourceFile()));
    }
    const Cell size = map.ground->Size();
    if (map.size != size) {
        check.Tell(id, "size", fmt::format("the size of its source is {}", Text(size)));
    }
    if (map.land != map.ground->Land()) {
        check.Tell(id, "land", fmt::format("its source is scene {}", map.ground->Land()));
    }
    const auto stands = [&](Cell cell, const std::string& who) {
        if (map.ground->IsWalkable(cell)) return;
        check.Tell(id, Text(cell),
                   fmt::format("{} at {} is not on walkable ground", who, Text(cell)));
    };
    stands(map.arrival.cell, "the arrival");
    for (const MapRow::Portal& portal : map.portals) {
        const std::string name = fmt::format("the portal at {}", Text(portal.cell));
        if (!map.ground->IsNearlyWalkable(portal.cell)) {
            check.Tell(id, Text(portal.cell), name + " is not on walkable ground");
        }
        const MapRow* other = world.maps.Find(portal.exit.scene);
        if (other == nullptr) {
            check.Tell(
                id, Text(portal.cell),
                fmt::format("{} leads to the map {}, which is not there", name, portal.exit.scene));
        } else if (HasSource(*other) && !other->ground->IsWalkable(portal.exit.cell)) {
            check.Tell(id, Text(portal.exit.cell),
                       fmt::format("{} leads to {} of the map {}, which is not on walkable ground",
                                   name, Text(portal.exit.cell), portal.exit.scene));
        }
    }
    for (const MapRow::Resident& person : map.people) {
        check.Require(id, world.people, person.id, "people");
    }
    for (const MapRow::Resident& monster : map.monsters) {
        check.Require(id, world.monsters, monster.id, "monster");
        stands(monster.place.cell, "a monster");
    }
    for (const std::vector<Cell>& stroll : map.strolls) {
        for (const Cell corner : stroll) stands(corner, "a stroll's corner");
    }
}

/// The clients find their way from map to map by the portals' ids.
void CheckPortalIds(const World& world, TableCheck& check) {
    std::map<int, int> maps;  // by portal
    for (const auto& [id, map] : world.maps) {
        for (const MapRow::Portal& portal : map.portals) {
            if (portal.id < 1) {
                check.Tell(id, Text(portal.cell),
                           fmt::format("the portal at {} has no id", Text(portal.cell)));
                continue;
            }
            const auto [other, isNew] = maps.emplace(portal.id, id);
            if (isNew) continue;
            check.Tell(id, Text(portal.cell),
                       fmt::format("the portal at {} has the id {} of another one in map {}",
                                   Text(portal.cell), portal.id, other->second));
        }
    }
}

void CheckQuest(const World& world, int id, const QuestRow& quest, TableCheck& check) {
    using enum QuestRow::Kind;
    check.Require(id, world.maps, quest.scene, "scene");
    check.Require(id, world.people, quest.giver, "giver");
    check.Require(id, world.people, quest.receiver, "receiver");
    check.Require(id, world.quests, quest.next, "next");
    check.Require(id, world.items, quest.item, "item");
    if (quest.kind == Kill || quest.kind == Loot) {
        check.Require(id, world.monsters, quest.target, "target");
    }
    if (quest.kind == Collect) check.Require(id, world.people, quest.target, "target");
    if (quest.kind != Talk && quest.kind != Travel && quest.count < 1) {
        check.Tell(id, "count", "count: it would be done before it begins");
    }
    for (const ItemAmount& reward : quest.items) {
        check.Require(id, world.items, reward.item, "reward");
    }
}

void CheckActors(const World& world, std::vector<std::string>& faults) {
    TableCheck monsters(world.tablesFolder, "Actors", "monster", faults, "monsters");
    for (const auto& [id, monster] : world.monsters) {
        if (monster.health < 1) monsters.Tell(id, "health", "health: it would be born dead");
        for (const int skill : monster.skills) {
            monsters.Require(id, world.skills, skill, "skills");
        }
        for (const ItemAmount& drop : monster.drops) {
            monsters.Require(id, world.items, drop.item, "drops");
        }
    }
    TableCheck callings(world.tablesFolder, "Actors", "calling", faults, "players");
    for (const auto& [id, calling] : world.callings) {
        callings.Require(id, world.items, calling.weapon, "weapon");
    }
    TableCheck pets(world.tablesFolder, "Actors", "pet", faults, "pets");
    for (const auto& [id, pet] : world.pets) pets.Require(id, world.skills, pet.skill, "skill");
}

}  // namespace

std::vector<std::string> FaultsOf(const World& world) {
    std::vector<std::string> faults;
    TableCheck maps(world.tablesFolder, "Maps", "map", faults);
    for (const auto& [id, map] : world.maps) {
        try {
            CheckMap(world, id, map, maps);
        } catch (const std::exception& fault) {  // in a map's source
            faults.emplace_back(fault.what());
        }
    }
    CheckPortalIds(world, maps);
    TableCheck quests(world.tablesFolder, "Quests", "quest", faults);
    for (const auto& [id, quest] : world.quests) CheckQuest(world, id, quest, quests);
    CheckActors(world, faults);
    TableCheck skills(world.tablesFolder, "Skills", "skill", faults);
    for (const auto& [id, skill] : world.skills) {
        skills.Require(id, world.buffs, skill.buff, "buff");
    }
    return faults;
}

}  // namespace game::server
