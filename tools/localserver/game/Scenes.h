#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <ranges>
#include <utility>
#include <vector>

#include "localserver/accounts/Accounts.h"
#include "localserver/game/Connection.h"
#include "localserver/game/World.h"
#include "localserver/sim/Simulation.h"

namespace game::server {

class Clock;

/// A character in play. It is saved every few seconds, and when it leaves the game or the scene;
/// its place is the entity's until then.
struct Player {
    Connection* connection;
    Entity& entity;
    Character character;
};

/// How a character was when it left the game.
struct Absence {
    double since;  // by the clock
    int health, mana;
    double restSeconds;  // since its last fight
};

/// Who is in which scene: brings characters in and out, and saves them.
class Scenes {
public:
    using Hook = std::function<void(Player&)>;

    static constexpr double kLoadingSeconds = 8;  // for which monsters leave a newcomer alone

    Scenes(const World& world, Accounts& accounts, Simulation& sim, const Clock& clock);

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
    /// Of a character that left alive a moment ago, and may only have lost its connection: its
    /// fights wait for it. Until it has come back.
    std::optional<Absence> AbsenceOf(std::int64_t character) const;
    /// Takes the player out of its scene and into that of `place`.
    void Transfer(Player& player, const Place& place);
    /// The place itself or, when another player stands there, one a few steps aside.
    Place BesideOthers(const Entity& newcomer, Place place);

    /// For a connection at `Stage::Playing`.
    Player& PlayerOf(const Connection& connection) { return players_.at(connection.characterId); }
    /// Null when the entity is no real player.
    Player* PlayerOf(const Entity& entity) {
        return entity.connection ? &PlayerOf(*entity.connection) : nullptr;
    }
    /// Whom orders are about. Throws std::runtime_error when nobody plays.
    Player& First() { return *PlayerOf(sim_.Named("me")); }
    auto Players() { return players_ | std::views::values; }
    int PlayerCount() const { return playerCount_; }  // any thread

private:
    void Save(Player& player);

    const World& world_;
    Accounts& accounts_;
    Simulation& sim_;
    const Clock& clock_;
    std::map<std::int64_t, Player> players_;    // by character
    std::map<std::int64_t, Absence> absences_;  // by character
    std::atomic<int> playerCount_ = 0;
    std::vector<Hook> enterGameHooks_;
    std::vector<Hook> enterSceneHooks_;
    std::vector<Hook> leaveGameHooks_;
};

}  // namespace game::server
