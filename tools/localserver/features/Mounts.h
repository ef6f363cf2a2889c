#pragma once

#include "localserver/Features.h"

namespace game::server {

struct Entity;

/// Every player owns the first mount, and is faster on it.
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
