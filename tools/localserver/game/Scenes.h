#pragma once

#include <atomic>
#include <cstdint>
#include <map>

#include "localserver/Clock.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/game/Connection.h"
#include "localserver/game/Router.h"
#include "localserver/game/World.h"

namespace game::server {

/// Who is in which scene: brings characters in and out, moves them, and shows them to one another.
class Scenes {
public:
    Scenes(Router& router, const World& world, Accounts& accounts, const Clock& clock);

    /// Lets a character into the world where it last was. Whoever played it so far is sent away.
    void Begin(Connection& connection, std::int64_t characterId);
    /// Takes the character of a closed connection out of the world.
    void End(Connection& connection);

    int PlayerCount() const { return playerCount_; }  // any thread

private:
    struct Player {
        Connection* connection;
        std::uint16_t entityId;
        Character character;
    };

    std::uint16_t FreeEntityId() const;
    Player& PlayerOf(const Connection& connection) { return players_.at(connection.characterId); }

    void Enter(Player& player);
    void Leave(const Player& player);
    void GoThrough(Connection& connection, int portal);
    void Move(Connection& connection, int scene, int hundredthsX, int hundredthsY);
    void Turn(Connection& connection, int direction);

    /// To all other players of the scene.
    template <class Message>
    void TellOthers(const Player& player, const Message& message);

    const World& world_;
    Accounts& accounts_;
    const Clock& clock_;
    std::map<std::int64_t, Player> players_;  // by character
    std::atomic<int> playerCount_ = 0;
};

}  // namespace game::server
