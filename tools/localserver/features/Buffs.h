#pragma once

#include <string>

#include "localserver/Features.h"

namespace game::server {

struct BuffRow;
struct Entity;

/// Stuns, shields and transformations: how long they last and what they forbid.
class Buffs {
public:
    explicit Buffs(const Services& services);

    /// One that it bears already begins anew.
    void Give(Entity& entity, int buff, double seconds) const;
    void EndAll(Entity& entity) const;

    /// `name` is one of the scripts' CombatProp.Forbid_... bits, without that prefix.
    bool Forbids(const Entity& entity, const std::string& name) const;
    /// The product of that column over its buffs.
    float Factor(const Entity& entity, float BuffRow::*column) const;

private:
    void End(Entity& entity, int buff) const;
    void Publish(Entity& entity) const;

    const World& world_;
    Simulation& sim_;
};

}  // namespace game::server
