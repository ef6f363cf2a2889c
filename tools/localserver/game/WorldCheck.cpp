#include "localserver/game/WorldCheck.h"

#include <fmt/format.h>

#include <exception>
#include <filesystem>
#include <fstream>

#include "localserver/game/World.h"
#include "localserver/sim/Ground.h"

namespace game::server {

namespace {

/// Collects what is wrong in one table, whose rows may follow a line of their own.
class TableCheck {
public:
    TableCheck(const World& world, const char* table, const char* rowName,
               std::vector<std::string>& faults, const char* rowsBegin = "")
        : file_(fmt::format("{}/{}.lua", world.tablesFolder, table)),
          rowName_(rowName),
          rowsBegin_(rowsBegin),
          faults_(faults) {
        std::ifstream stream(file_);
        for (std::string line; std::getline(stream, line);) lines_.push_back(line);
    }

    /// `sign` stands in the line that is to be named, in or below the one where the row begins.
    void Tell(int row, const std::string& sign, const std::string& fault) {
        const auto find = [this](std::size_t from, const std::string& text) {
            while (from < lines_.size() && lines_[from].find(text) == std::string::npos) ++from;
            return from;
        };
        const std::size_t start = find(find(0, rowsBegin_), fmt::format("[{}]", row));
        std::size_t line = sign.empty() ? start : find(start, sign);
        if (line == lines_.size()) line = start;
        const std::string place = line < lines_.size() ? fmt::format(":{}", line + 1) : "";
        faults_.push_back(fmt::format("{}{}: {} {}: {}", file_, place, rowName_, row, fault));
    }

    /// A row may name none.
    template <class Row>
    void Require(int row, const RowMap<Row>& others, int id, const char* field) {
        try {
            if (id != 0) others.Get(id);
        } catch (const std::exception& missing) {
            Tell(row, field, fmt::format("{}: {}", field, missing.what()));
        }
    }

private:
    std::string file_;
    const char* rowName_;
    const char* rowsBegin_;
    std::vector<std::string> lines_;
    std::vector<std::string>& faults_;
};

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
    for (const ItemAmount& reward : quest.items) {
        check.Require(id, world.items, reward.item, "reward");
    }
}

void CheckActors(const World& world, std::vector<std::string>& faults) {
    TableCheck monsters(world, "Actors", "monster", faults, " monsters = {");
    for (const auto& [id, monster] : world.monsters) {
        for (const int skill : monster.skills) {
            monsters.Require(id, world.skills, skill, "skills");
        }
        for (const ItemAmount& drop : monster.drops) {
            monsters.Require(id, world.items, drop.item, "drops");
        }
    }
    TableCheck callings(world, "Actors", "calling", faults, " players = {");
    for (const auto& [id, calling] : world.callings) {
        callings.Require(id, world.items, calling.weapon, "weapon");
    }
    TableCheck pets(world, "Actors", "pet", faults, " pets = {");
    for (const auto& [id, pet] : world.pets) pets.Require(id, world.skills, pet.skill, "skill");
}

}  // namespace

std::vector<std::string> FaultsOf(const World& world) {
    std::vector<std::string> faults;
    TableCheck maps(world, "Maps", "map", faults);
    for (const auto& [id, map] : world.maps) {
        try {
            CheckMap(world, id, map, maps);
        } catch (const std::exception& fault) {  // in a map's source
            faults.emplace_back(fault.what());
        }
    }
    TableCheck quests(world, "Quests", "quest", faults);
    for (const auto& [id, quest] : world.quests) CheckQuest(world, id, quest, quests);
    CheckActors(world, faults);
    TableCheck skills(world, "Skills", "skill", faults);
    for (const auto& [id, skill] : world.skills) {
        skills.Require(id, world.buffs, skill.buff, "buff");
    }
    return faults;
}

}  // namespace game::server
