#pragma once

#include "localserver/Features.h"
#include "localserver/sim/Entity.h"

namespace game::server {

class Fights;

/// A pet follows its owner, and bites what the owner fights. Nothing attacks it.
class Pets {
public:
    explicit Pets(const Services& services);

    /// It takes the place of the one that the owner has.
    void Give(Entity& owner, int pet) const;

private:
    void Think(Entity& pet) const;

    const World& world_;
    Simulation& sim_;
    Fights& fights_;
};

}  // namespace game::server
