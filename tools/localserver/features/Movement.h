#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "localserver/Arguments.h"
#include "localserver/Features.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/sim/Entity.h"

namespace game::server {

class Progress;
struct Player;

/// Real players' walks, which it checks for speed and ground, and their journeys by portal and
/// by flight.
class Movement {
public:
    explicit Movement(const Services& services);

    /// Puts a player somewhere, in its scene or another one; beside whoever stands there.
    void Bring(Player& player, const Place& place);

private:
    struct Walk {
        /// A run request names a place ahead of the player, who has come at least as far as this.
        Cell reached;
        double reportedAt = 0;
        float allowance = 0;      // the cells that it may still cover
        double placedAt = 0;      // requests from before that may still be on their way
        bool isAnswered = false;  // the client has stopped there since
        bool isRunning = false;
    };

    void Put(Player& player, const Place& place);
    /// For a player who stands somewhere else now.
    void Restart(const Player& player, bool isAnswered = false);
    /// Puts him where the server has him.
    void PutBack(const Player& player);
    void Move(Player& player, int scene, Cell to, bool isStop);
    /// Empty when the move is possible.
    std::string WhatIsWrong(const Player& player, Cell to, bool isStop);
    void TellOthers(const Entity& entity) const;
    void Turn(Entity& entity, int direction) const;
    void UsePortal(Player& player, int number);
    ErrorCode Fly(Player& player, std::int64_t scene, std::optional<Cell> cell);
    /// To any place of a map, for a diamond.
    ErrorCode FlyForPay(Player& player, std::int64_t scene, Cell cell);
    void GoTo(Arguments words);
    void MoveByOrder(Arguments words);

    const World& world_;
    Clock& clock_;
    Scenes& scenes_;
    Simulation& sim_;
    Progress& progress_;
    std::map<EntityId, Walk> walks_;
};

}  // namespace game::server
