#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <ranges>
#include <utility>
#include <vector>

#include "localserver/accounts/Accounts.h"
#include "localserver/game/Connection.h"
#include "localserver/game/World.h"

namespace game::server {

/// A character in play. Changes to `character` are saved when it leaves the game or the scene.
struct Player {
    Connection* connection;
    std::uint16_t entityId;
    Character character;
};

/// Who is in which scene: brings characters in and out, and shows them to one another.
class Scenes {
public:
    using Hook = std::function<void(Player&)>;

    Scenes(const World& world, Accounts& accounts);

    /// After the character's name and career were sent, before its first scene. Also runs after a
    /// reconnect and on the cross server.
    void OnEnterGame(Hook hook) { enterGameHooks_.push_back(std::move(hook)); }
    /// After the message that puts the player into a scene, the first one included.
    void OnEnterScene(Hook hook) { enterSceneHooks_.push_back(std::move(hook)); }
    /// Before the character is saved and the `Player` is destroyed.
    void OnLeaveGame(Hook hook) { leaveGameHooks_.push_back(std::move(hook)); }

    /// Lets a character into the world where it last was. Whoever played it so far is kicked.
    void Begin(Connection& connection, std::int64_t characterId);
    /// Takes the character of a closed connection out of the world.
    void End(Connection& connection);
    /// Takes the player out of its scene and into that of `place`.
    void Transfer(Player& player, const Place& place);

    /// For a connection at `Stage::Playing`.
    Player& PlayerOf(const Connection& connection) { return players_.at(connection.characterId); }
    auto Players() { return players_ | std::views::values; }
    int PlayerCount() const { return playerCount_; }  // any thread

    /// Sends to all other players of the player's scene.
    template <class Message>
    void TellOthers(const Player& player, const Message& message) {
        for (const Player& other : Players()) {
            if (&other != &player && other.character.scene == player.character.scene) {
                other.connection->Send(message);
            }
        }
    }

private:
    std::uint16_t FreeEntityId() const;
    void Enter(Player& player);
    void Leave(const Player& player);

    const World& world_;
    Accounts& accounts_;
    std::map<std::int64_t, Player> players_;  // by character
    std::atomic<int> playerCount_ = 0;
    std::vector<Hook> enterGameHooks_;
    std::vector<Hook> enterSceneHooks_;
    std::vector<Hook> leaveGameHooks_;
};

}  // namespace game::server
