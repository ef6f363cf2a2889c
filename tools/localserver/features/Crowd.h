#pragma once

#include <map>
#include <string>
#include <vector>

#include "localserver/Arguments.h"
#include "localserver/Features.h"
#include "localserver/sim/Entity.h"

namespace game::server {

class Fights;
class Mounts;
class Pets;
class Vitals;

/// Simulated players. Those of the maps stroll along the roads, rest, ride and change their looks;
/// those that an order makes mill about, or fight.
class Crowd {
public:
    explicit Crowd(const Services& services);

private:
    struct Member {
        const std::vector<Cell>* stroll = nullptr;  // a loop; null for one that mills about
        std::size_t corner = 0;                     // the next one
        bool fights = false;
    };

    Entity& Spawn(const Place& place, const Member& member);
    void Think(Entity& entity, Member& member);
    void Stroll(Entity& entity, Member& member);
    bool Fight(Entity& entity);
    void ChangeLooks(Entity& entity);
    std::string Order(Arguments words);

    const World& world_;
    Simulation& sim_;
    Fights& fights_;
    Mounts& mounts_;
    Pets& pets_;
    Vitals& vitals_;
    std::map<EntityId, Member> members_;
    std::size_t spawned_ = 0;
};

}  // namespace game::server
