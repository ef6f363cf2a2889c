#pragma once

#include <cstdint>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "localserver/game/Rows.h"

namespace game::server {

/// The rows of one table, by id.
template <class Row>
class RowMap : public std::map<int, Row> {
public:
    explicit RowMap(const char* rowName) : rowName_(rowName) {}

    const Row* Find(int id) const {
        const auto found = this->find(id);
        return found == this->end() ? nullptr : &found->second;
    }
    /// Throws std::runtime_error, naming the id.
    const Row& Get(int id) const {
        if (const Row* row = Find(id)) return *row;
        throw std::runtime_error("there is no " + std::string(rowName_) + " " + std::to_string(id));
    }

private:
    const char* rowName_;
};

/// What the world is made of: world.json, and the game's own tables, to which that file points.
struct World {
    struct Server {
        std::int16_t id = 0;
        std::string name;
        std::string startdate;  // its first day, as 2024-01-01 00:00:00
    };

    explicit World(const std::string& contentFolder);

    /// The number of a constant of the scripts, such as "EntityProp.attr_move_speed". Throws
    /// std::runtime_error when they have none of that name.
    std::int16_t Id(std::string_view name) const;
    std::string constantsFile, tablesFolder;
    const Ground& GroundOf(int scene) const { return *maps.Get(scene).ground; }

    Server home;
    Server cross;
    Place start;  // of new characters
    std::vector<ItemAmount> startItems;
    int walkingSpeed = 0;
    RowMap<MonsterRow> monsters{"monster"};
    RowMap<PersonRow> people{"person"};
    RowMap<CallingRow> callings{"calling"};
    RowMap<int> mountSpeeds{"mount"};
    RowMap<PetRow> pets{"pet"};
    RowMap<SkillRow> skills{"skill"};
    RowMap<BuffRow> buffs{"buff"};
    RowMap<ItemRow> items{"item"};
    RowMap<QuestRow> quests{"quest"};
    RowMap<MapRow> maps{"scene"};
    std::map<std::string, std::int16_t, std::less<>> constants;

private:
    void Read(const nlohmann::json& json, const std::string& contentFolder);
};

}  // namespace game::server
