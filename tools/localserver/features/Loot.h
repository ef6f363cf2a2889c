#pragma once

#include <vector>

#include "localserver/Features.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/sim/Cell.h"

namespace game::server {

class Bag;
class Progress;
struct Entity;
struct Player;

/// What a kill brings: experience and money at once, and items on the ground, which only the killer
/// sees and picks up.
class Loot {
public:
    explicit Loot(const Services& services);

private:
    void Reward(Player& killer, const Entity& monster) const;
    void Drop(const Entity& owner, const std::vector<int>& items, Cell origin, float radius) const;
    ErrorCode PickUp(Player& player, const Entity* drop) const;

    const World& world_;
    Simulation& sim_;
    Bag& bag_;
    Progress& progress_;
};

}  // namespace game::server
