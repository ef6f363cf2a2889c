#include "localserver/game/World.h"

#include <fmt/format.h>

#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>

#include "localserver/ContentFile.h"
#include "localserver/game/Table.h"
#include "localserver/game/TableCheck.h"
#include "localserver/sim/Ground.h"

namespace game::server {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(World::Server, id, name, startdate)

namespace {

float Float(const Table& row, const Table::Key& key, float fallback = 0) {
    return static_cast<float>(row.Number(key, fallback));
}

std::int16_t Short(const Table& row, const Table::Key& key) {
    return static_cast<std::int16_t>(row.Int(key));
}

/// From {x, y}.
Cell CellOf(const Table& row) { return {Float(row, 1), Float(row, 2)}; }

/// From {x, y, direction}.
Place PlaceOf(int scene, const Table& row) {
    return {static_cast<std::int16_t>(scene), CellOf(row), Short(row, 3)};
}

/// Of a list such as {{x, y}, {x, y}}, in which the inner braces are easily forgotten.
std::map<int, const Table*> ListIn(const Table& row, const char* column) {
    const Table& list = row[column];
    std::map<int, const Table*> entries = list.Rows();
    if (entries.size() == list.fields.size()) return entries;
    throw WrongField(column, "each entry needs braces of its own");
}

std::vector<ItemAmount> AmountsIn(const Table& row, const char* column) {
    std::vector<ItemAmount> amounts;
    for (const auto& [i, pair] : ListIn(row, column)) {
        amounts.push_back({pair->Int(1), pair->Int(2)});
    }
    return amounts;
}

MonsterRow MonsterOf(int, const Table& row) {
    return {.name = row.Text("name"),
            .level = row.Int("level"),
            .health = row.Int("health"),
            .attack = row.Int("attack"),
            .speed = row.Int("speed"),
            .experience = row.Int("experience"),
            .money = row.Int("money"),
            .radius = Float(row, "radius") * kCellsPerUnit,
            .notices = Float(row, "notices"),
            .respawnSeconds = row.Number("respawnSeconds"),
            .isBoss = row.Int("isBoss") != 0,
            .skills = row["skills"].Ints(),
            .drops = AmountsIn(row, "drops")};
}

PersonRow PersonOf(int, const Table& row) {
    return {row.Text("name"), row.Number("gatherSeconds"), row.Number("regrowSeconds")};
}

PetRow PetOf(int, const Table& row) {
    return {row.Text("name"), row.Int("skill"), row.Int("meal"), row.Int("growth"),
            row.Int("levels")};
}

CallingRow CallingOf(int, const Table& row) {
    const auto growth = [&](const char* name) {
        return CallingRow::Growth{row[name].Int(1), row[name].Int(2)};
    };
    return {growth("health"), growth("mana"), growth("attack"), row.Int("weapon")};
}

SkillRow SkillOf(int id, const Table& row) {
    return {.id = static_cast<std::int16_t>(id),
            .place = Short(row, "place"),
            .search = row.Int("search"),
            .targets = row.Int("targets"),
            .mana = row.Int("mana"),
            .buff = row.Int("buff"),
            .distance = Float(row, "distance"),
            .radius = Float(row, "radius"),
            .width = Float(row, "width"),
            .power = Float(row, "power"),
            .cooldown = row.Number("cooldown") / 1000,
            .windUp = row.Number("windUp") / 1000,
            .buffDelay = row.Number("buffDelay") / 1000,
            .lingers = row.Number("lingers") / 1000,
            .lingerPower = Float(row, "lingerPower", 0.25f)};
}

BuffRow BuffOf(int, const Table& row) {
    BuffRow buff{row.Number("seconds"), Float(row, "takes", 1), Float(row, "deals", 1)};
    for (const int bit : row["forbids"].Ints()) buff.forbids |= std::int64_t{1} << (bit & 63);
    buff.transforms = !row.Text("model").empty();
    return buff;
}

ItemRow ItemOf(int, const Table& row) {
    return {.kind = row.Int("kind"),
            .calling = row.Int("calling"),
            .level = row.Int("level"),
            .stack = std::max(1, row.Int("stack")),
            .price = row.Int("price"),
            .attack = row.Int("attack"),
            .health = row.Int("health"),
            .defence = row.Int("defence"),
            .heals = Float(row, "heals"),
            .calms = Float(row, "calms"),
            .cooldown = row.Number("cooldownSeconds")};
}

QuestRow QuestOf(int, const Table& row) {
    using enum QuestRow::Kind;
    static const std::map<std::string, QuestRow::Kind> kKinds = {
        {"talk", Talk}, {"kill", Kill}, {"loot", Loot}, {"collect", Collect}, {"travel", Travel}};
    const auto kind = kKinds.find(row.Text("kind"));
    if (kind == kKinds.end()) {
        throw WrongField("kind", fmt::format("there is no kind \"{}\"", row.Text("kind")));
    }
    const Table& reward = row["reward"];
    return {.kind = kind->second,
            .scene = row.Int("scene"),
            .target = row.Int("target"),
            .item = row.Int("item"),
            .count = row.Int("count"),
            .giver = row.Int("giver"),
            .receiver = row.Int("receiver"),
            .next = row.Int("next"),
            .experience = reward.Int("experience"),
            .money = reward.Int("money"),
            .pet = reward.Int("pet"),
            .items = AmountsIn(reward, "items"),
            .hasOffer = !row.Text("offer").empty(),
            .hasThanks = !row.Text("thanks").empty()};
}

MapRow MapOf(int id, const Table& row) {
    MapRow map{.level = row.Int("level"), .arrival = PlaceOf(id, row["arrival"])};
    map.countdownSeconds = row.Int("countdown");
    map.size = CellOf(row["size"]);
    map.land = row.Int("land");
    for (const auto& [i, portal] : ListIn(row, "portals")) {
        map.portals.push_back(
            {portal->Int("id"), CellOf(*portal), PlaceOf(portal->Int("to"), (*portal)["at"])});
    }
    for (const auto& [i, person] : ListIn(row, "people")) {
        const Cell cell{Float(*person, 2), Float(*person, 3)};
        map.people.push_back({person->Int(1), {map.arrival.scene, cell, Short(*person, 4)}});
    }
    for (const auto& [i, spot] : ListIn(row, "spots")) {
        for (const auto& [j, at] : ListIn(*spot, "at")) {
            map.monsters.push_back({spot->Int("monster"), PlaceOf(id, *at)});
        }
    }
    for (const auto& [i, stroll] : ListIn(row, "strolls")) {
        std::vector<Cell>& corners = map.strolls.emplace_back();
        for (const auto& [j, corner] : stroll->Rows()) corners.push_back(CellOf(*corner));
    }
    for (const std::string& name : row["marks"].Names()) {
        map.marks[name] = CellOf(row["marks"][name]);
    }
    return map;
}

}  // namespace

World::World(const std::string& contentFolder) {
    ReadContent(contentFolder + "/world.json",
                [&](const nlohmann::json& json) { Read(json, contentFolder); });
}

void World::Read(const nlohmann::json& json, const std::string& contentFolder) {
    json.at("home").get_to(home);
    json.at("cross").get_to(cross);
    const auto path = [&](const char* key) {
        const std::filesystem::path file = json.at(key).get<std::string>();
        return (std::filesystem::path(contentFolder) / file).lexically_normal().string();
    };
    constantsFile = path("constants");
    tablesFolder = path("tables");

    const ScriptTables scripts(constantsFile, tablesFolder,
                               {"Actors", "Buffs", "Items", "Maps", "Quests", "Skills"});
    for (const std::string& group : scripts.constants.Names()) {
        for (const std::string& name : scripts.constants[group].Names()) {
            constants[group + "." + name] = Short(scripts.constants[group], name);
        }
    }

    std::vector<std::string> faults;
    try {
        walkingSpeed = scripts.data["Actors"].Int("walkingSpeed");
    } catch (const WrongField& fault) {
        faults.push_back(fmt::format("{}/Actors.lua: {}", tablesFolder, fault.what()));
    }
    const auto fill = [&](auto& rows, const char* rowName, auto convert, const char* table,
                          const char* part = "") {
        TableCheck check(tablesFolder, table, rowName, faults, part);
        const Table& whole = scripts.data[table];
        for (const auto& [id, row] : (*part != '\0' ? whole[part] : whole).Rows()) {
            try {
                rows[id] = convert(id, *row);
            } catch (const WrongField& fault) {
                check.Tell(id, fault.name, fault.what());
            }
        }
    };
    fill(monsters, "monster", MonsterOf, "Actors", "monsters");
    fill(people, "person", PersonOf, "Actors", "people");
    fill(callings, "calling", CallingOf, "Actors", "players");
    const auto speedOf = [](int, const Table& row) { return row.Int("speed"); };
    fill(mountSpeeds, "mount", speedOf, "Actors", "mounts");
    fill(pets, "pet", PetOf, "Actors", "pets");
    fill(skills, "skill", SkillOf, "Skills");
    fill(buffs, "buff", BuffOf, "Buffs");
    fill(items, "item", ItemOf, "Items");
    fill(quests, "quest", QuestOf, "Quests");

    std::map<std::string, std::shared_ptr<const Ground>> grounds;  // by source
    const auto mapOf = [&](int id, const Table& row) {
        const std::string file = fmt::format(fmt::runtime(path("mapSources")), row.Text("source"));
        auto& ground = grounds[file];
        if (!ground) ground = std::make_shared<Ground>(file);
        MapRow map = MapOf(id, row);
        map.ground = ground;
        return map;
    };
    fill(maps, "map", mapOf, "Maps");
    if (!faults.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(faults, "\n")));
    const MapRow* first = maps.Find(json.at("startScene"));
    if (first == nullptr) throw jsonplaces::Fault(json["startScene"], "there is no such map");
    start = first->arrival;
    for (const auto& pair : json.at("startItems")) {
        startItems.push_back({pair.at(0), pair.at(1)});
        if (!items.Find(pair[0])) throw jsonplaces::Fault(pair, "there is no such item");
    }
}

std::int16_t World::Id(std::string_view name) const {
    const auto found = constants.find(name);
    if (found == constants.end()) throw std::runtime_error(fmt::format("there is no {}", name));
    return found->second;
}

}  // namespace game::server
