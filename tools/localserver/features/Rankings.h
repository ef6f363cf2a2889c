#pragma once

#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "localserver/Features.h"

namespace game::server {

/// Answers requests for chart 1, the heroes by level: those of rankings.json, made-up ones up to
/// its length, and the player who asks. Other charts are empty.
///
/// The numeric columns are 1 rank, 2 level and 3 career; the text columns 1 name and 2 deed.
class Rankings {
public:
    explicit Rankings(const Services& services);

private:
    struct Hero {
        std::int64_t id;
        std::string name;
        std::string deed;
        int level;
        int career;
    };

    void Read(const nlohmann::json& content);
    void Answer(Connection& connection, std::int16_t type) const;

    Scenes& scenes_;
    std::vector<Hero> heroes_;  // the highest level first
};

}  // namespace game::server
