#pragma once

#include "localserver/Features.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/sim/Entity.h"

namespace game::server {

class Fights;
class Progress;
struct Player;

/// A pet follows its owner, and bites what the owner fights. Nothing attacks it.
class Pets {
public:
    explicit Pets(const Services& services);

    /// The character keeps it.
    void Adopt(Player& player, int pet) const;
    /// It takes the place of the one that the owner has.
    void Give(Entity& owner, int pet) const;

private:
    ErrorCode Feed(Player& player) const;
    void Think(Entity& pet) const;

    const World& world_;
    Simulation& sim_;
    Fights& fights_;
    Progress& progress_;
};

}  // namespace game::server
