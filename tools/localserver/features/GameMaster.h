#pragma once

#include <string>

#include "localserver/Arguments.h"
#include "localserver/Features.h"

namespace game::server {

class Bag;
class Fights;
class Progress;
struct Player;

/// Obeys the GM commands for which the sample has something to give. Every player may send them.
/// The others, and those with bad arguments, are only in the journal.
class GameMaster {
public:
    explicit GameMaster(const Services& services);

private:
    void Obey(Player& player, Arguments words) const;
    void Give(Player& player, int item, int count) const;
    void KillInSight(Player& player) const;
    void AddFunctions(const Services& services) const;

    const World& world_;
    Simulation& sim_;
    Bag& bag_;
    Fights& fights_;
    Progress& progress_;
};

}  // namespace game::server
