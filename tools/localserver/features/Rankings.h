#pragma once

#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "localserver/Features.h"
#include "localserver/accounts/Accounts.h"

namespace game::server {

/// Answers requests for chart 1, the heroes by level: all characters of the server, those of
/// rankings.json, and made-up ones up to its length. Other charts are empty.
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
    /// The highest level first.
    std::vector<Hero> Ranked(const Character& own) const;
    void Answer(Connection& connection, std::int16_t type) const;

    const Accounts& accounts_;
    Scenes& scenes_;
    std::vector<Hero> heroes_;
    std::size_t length_ = 100;
};

}  // namespace game::server
