#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game::server {

struct Place {
    std::int16_t scene = 0;
    std::int16_t x = 0;  // in cells
    std::int16_t y = 0;
    std::int16_t direction = 0;  // in steps of 10 degrees
};

struct Monster {
    std::uint16_t kind = 0;
    std::string name;
    std::int64_t health = 0;
    Place place;
};

/// What the world is made of, read from world.json.
struct World {
    struct Server {
        std::int16_t id = 0;
        std::string name;
        std::string startdate;  // its first day, as 2024-01-01 00:00:00
    };

    explicit World(const std::string& file);

    /// The number under which the game's scripts know a property; nothing when the file has none.
    std::optional<std::int16_t> IdOf(std::string_view name) const;

    Server home;
    Server cross;
    Place start;                   // of new characters
    std::map<int, Place> portals;  // by their number
    std::vector<Monster> monsters;
    std::map<std::string, std::int16_t, std::less<>> ids;
};

}  // namespace game::server
