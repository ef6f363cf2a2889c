#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "localserver/Features.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/sim/Entity.h"

namespace game::server {

class Bag;
class Progress;
class Scenes;
struct Player;

/// What a dead monster brings to each player who has fought it: experience and money at once, and
/// items of his own on the ground, which only he sees and picks up. They wait for a character who
/// goes, and are his when he comes back.
class Loot {
public:
    explicit Loot(const Services& services);

private:
    void Reward(Player& player, const Entity& monster);
    void Drop(std::int64_t character, const std::vector<int>& items, const Place& origin,
              float radius);
    /// Makes what lies there for the character his, as he is now, and tells him of it.
    void HandOver(const Player& player);
    void Announce(const Player& owner, const std::vector<EntityId>& drops) const;
    void Remove(const Entity& drop);
    ErrorCode PickUp(Player& player, const Entity* drop) const;

    const World& world_;
    Scenes& scenes_;
    Simulation& sim_;
    Bag& bag_;
    Progress& progress_;
    std::map<EntityId, std::int64_t> heirs_;  // the characters, by their drops
};

}  // namespace game::server
