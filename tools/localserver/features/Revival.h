#pragma once

#include "localserver/Features.h"

namespace game::server {

class Fights;
class Movement;
class Vitals;
struct Player;

/// Tells a dead player of its death, and brings it back when it asks.
class Revival {
public:
    explicit Revival(const Services& services);

private:
    void Revive(Player& player, bool isOnTheSpot) const;

    const World& world_;
    Simulation& sim_;
    Fights& fights_;
    Movement& movement_;
    Vitals& vitals_;
};

}  // namespace game::server
