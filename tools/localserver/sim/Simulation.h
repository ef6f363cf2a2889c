#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "localserver/game/Connection.h"
#include "localserver/sim/Dice.h"
#include "localserver/sim/Entity.h"

namespace game::server {

class Clock;
class Ground;
struct World;

/// The entities of all scenes: their time, their walks, and who sees whom. It ticks while a real
/// player is in the game. The rules are the features'.
class Simulation {
public:
    static constexpr double kTickSeconds = 0.1;

    Simulation(const World& world, Clock& clock);

    /// Seconds that it has run, in whole ticks.
    double Now() const { return static_cast<double>(ticks_) * kTickSeconds; }
    void OnTick(std::function<void()> hook) { tickHooks_.push_back(std::move(hook)); }
    void Every(double seconds, std::function<void()> hook);
    void After(double seconds, std::function<void()> action);
    /// The action is dropped when the entity has gone by then.
    void After(double seconds, const Entity& entity, std::function<void(Entity&)> action);

    /// Gives the entity an id that was not used for a long time. It comes into sight with the next
    /// tick or `ShowNew`, so that its attributes can be set first.
    Entity& Add(Entity entity);
    void Remove(const Entity& entity);
    void ShowNew();

    /// Null when there is none. A pointer is good until the entity is removed.
    Entity* Find(EntityId id);
    /// By its id, or "me" for the first real player. Throws std::runtime_error.
    Entity& Named(const std::string& who);
    const std::vector<Entity*>& RealPlayers() const { return viewers_; }
    /// Whether no other real player is in its scene.
    bool IsAlone(const Entity& player) const;
    /// Those of a scene, by id.
    std::vector<Entity*> InScene(int scene, EntityKind kind);
    /// Those of all scenes in which a real player is.
    std::vector<Entity*> Watched(EntityKind kind);
    const Ground& GroundOf(const Entity& entity) const;
    /// A point round `centre` that can be reached from there in a straight line.
    Cell FreeCellNear(int scene, Cell centre, float radius);

    /// Sends to all who see the entity.
    template <class Message>
    void TellOthers(const Entity& entity, const Message& message) const {
        for (const Entity* viewer : viewers_) {
            if (viewer->sight.contains(entity.id)) viewer->connection->Send(message);
        }
    }
    /// And to itself.
    template <class Message>
    void TellAll(const Entity& entity, const Message& message) const {
        if (entity.connection) entity.connection->Send(message);
        TellOthers(entity, message);
    }

    /// `name` is a member of the scripts' EntityProp.
    void SetAttribute(Entity& entity, std::string_view name, std::int64_t value) const;
    /// The hook runs when the attribute of any entity has changed.
    void OnAttribute(std::string_view name, std::function<void(Entity&)> hook);
    std::int64_t Attribute(const Entity& entity, std::string_view name) const;
    void SetSpeed(Entity& entity, int speed) const;

    /// Leads it there in a straight line, telling clients of a point a little ahead as it goes.
    void Walk(Entity& entity, Cell to) const;
    void Halt(Entity& entity) const;
    /// Puts it there at once; `moveType` is a member of the scripts' SceneProp.
    void Jump(Entity& entity, Cell to, std::string_view moveType = "Avatar_Fly") const;
    /// Takes it out of everybody's sight, and empties its own.
    void ChangeScene(Entity& entity, const Place& place);

    Dice dice;
    /// While false, nothing acts or heals by itself.
    bool isLiving = true;

private:
    void ScheduleTick();
    void Tick();
    void Step(Entity& entity) const;
    void Announce(Entity& entity) const;
    void HideFromAll(const Entity& entity);
    void UpdateSight(Entity& viewer);
    void Show(const Entity& entity, Connection& connection);

    const World& world_;
    Clock& clock_;
    std::map<EntityId, Entity> entities_;
    std::vector<Entity*> viewers_;  // the real players
    EntityId lastId_ = 0;
    std::int64_t ticks_ = 0;
    double nextTick_ = 0;  // by `clock_`
    bool isTickScheduled_ = false;
    std::vector<std::function<void()>> tickHooks_;
    std::multimap<std::int16_t, std::function<void(Entity&)>> attributeHooks_;
    std::multimap<std::int64_t, std::function<void()>> waiting_;  // by tick
};

}  // namespace game::server
