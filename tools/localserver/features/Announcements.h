#pragma once

#include <cstdint>
#include <set>
#include <string>

#include "localserver/Features.h"

namespace game::server {

struct Player;

/// Texts that scroll across the players' screens: those of an order, and the news that progress
/// cannot be saved, and later that it is saved again.
class Announcements {
public:
    explicit Announcements(const Services& services);

private:
    void TellOfSaving();
    static void Tell(const Player& player, const std::string& text);

    const Accounts& accounts_;
    Scenes& scenes_;
    const Simulation& sim_;
    std::set<std::int64_t> worried_;  // the characters who know that they are not being saved
};

}  // namespace game::server
