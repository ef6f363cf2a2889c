#pragma once

#include "localserver/Features.h"

namespace game::server {

struct Player;

/// A player who comes alone into a scene with a countdown finds its bosses asleep, until his
/// client has counted down.
class Countdowns {
public:
    explicit Countdowns(const Services& services);

private:
    void Announce(const Player& player) const;
    /// None begins to rest in the midst of a fight. Returns whether the scene has another living
    /// boss.
    bool RestBosses(int scene, double seconds) const;

    const World& world_;
    Simulation& sim_;
};

}  // namespace game::server
