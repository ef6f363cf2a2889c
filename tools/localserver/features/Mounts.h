#pragma once

#include "localserver/Features.h"

namespace game::server {

struct Entity;

/// Every player begins with the first mount, and has the speed of the one that it rides.
class Mounts {
public:
    explicit Mounts(const Services& services);

    /// Puts a new player on its feet.
    void Prepare(Entity& entity) const;
    void SetRiding(Entity& entity, bool isRiding) const;

private:
    bool IsTransformed(const Entity& entity) const;

    const World& world_;
    Simulation& sim_;
};

}  // namespace game::server
