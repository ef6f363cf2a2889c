/*
 * Runs the time of the entities and moves them. ScheduleTick sets one call on the clock, which
 * sets the next one and then runs Tick: due actions, hooks, steps along the routes, and last the
 * viewers' sight. The chain ends when there are no viewers, and Add starts it again with the next
 * one. All delays and periods count in `ticks_`, so they stand still as long as nobody plays.
 */
#include "localserver/sim/Simulation.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <ranges>
#include <stdexcept>
#include <utility>

#include "localserver/Clock.h"
#include "localserver/Report.h"
#include "localserver/game/World.h"
#include "localserver/sim/Ground.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

// A client stops a figure that has reached its point, so the point has to stay ahead of it.
constexpr float kLeadSeconds = 0.5f;
constexpr int kTicksPerAnnouncement = 2;
constexpr double kLongestCatchUp = 0.5;  // seconds

// Rounds to the nearest tick, but to 1 at least: 0.34 seconds are 3 ticks, and 0.04 are 1. A
// period of 0 would divide by zero in Every, and an action that waits again with no delay would
// keep Tick's loop from ending.
std::int64_t TicksOf(double seconds) {
    return std::max(1L, std::lround(seconds / Simulation::kTickSeconds));
}

}  // namespace

Simulation::Simulation(const World& world, Clock& clock) : world_(world), clock_(clock) {}

// ---- time ----

void Simulation::Every(double seconds, std::function<void()> hook) {
    // The period counts from tick 0, not from this call: a hook for every second, added at tick 7,
    // first runs at tick 10.
    OnTick([this, period = TicksOf(seconds), hook = std::move(hook)] {
        if (ticks_ % period == 0) hook();
    });
}

void Simulation::After(double seconds, std::function<void()> action) {
    waiting_.emplace(ticks_ + TicksOf(seconds), std::move(action));
}

void Simulation::After(double seconds, const Entity& entity, std::function<void(Entity&)> action) {
    // Keeps the id and not the reference, which would dangle if the entity were removed in the
    // meantime.
    After(seconds, [this, id = entity.id, action = std::move(action)] {
        if (Entity* found = Find(id)) action(*found);
    });
}

void Simulation::ScheduleTick() {
    if (isTickScheduled_ || viewers_.empty()) return;
    const double now = clock_.Now();
    // Counts from the time the last tick was due, so that small delays do not add up: if the tick
    // due at 10.0 runs at 10.03, the next is due at 10.1, in 0.07 seconds.
    nextTick_ += kTickSeconds;
    // The clock leaps when a client begins or ends to tell it.
    if (std::abs(nextTick_ - now) > kLongestCatchUp) nextTick_ = now + kTickSeconds;
    isTickScheduled_ = true;
    clock_.After(nextTick_ - now, [this] {
        // The flag has to fall first, or ScheduleTick would return at once. The next tick is set
        // before this one runs, so an exception in it does not end the chain.
        isTickScheduled_ = false;
        ScheduleTick();
        try {
            Tick();
        } catch (const std::exception& error) {
            Report::Line(fmt::format("an error of the server's own: {}", error.what()));
        }
    });
}

void Simulation::Tick() {
    ++ticks_;
    // Each action is taken out before it runs, so it may add others, and one that throws is not
    // run again. What was due after it stays in the map and runs in the next tick.
    while (!waiting_.empty() && waiting_.begin()->first <= ticks_) {
        waiting_.extract(waiting_.begin()).mapped()();
    }
    for (const auto& hook : tickHooks_) hook();
    for (Entity& entity : entities_ | std::views::values) {
        if (!entity.route.empty()) Step(entity);
    }
    // Comes after the steps, so that distances are measured from the new cells.
    ShowNew();
}

// ---- entities ----

Entity& Simulation::Add(Entity entity) {
    if (entities_.size() >= std::numeric_limits<EntityId>::max()) {
        throw std::runtime_error("all entity ids are taken");
    }
    // Counting on from the last id leaves a freed one unused until the numbers come round. 0 is
    // never given out, so an owner of 0 finds nobody. The check above makes sure that a free id is
    // left for the loop to find.
    do {
        entity.id = ++lastId_;
    } while (entity.id == 0 || entities_.contains(entity.id));
    if (entity.kind == EntityKind::Player || entity.kind == EntityKind::Monster ||
        entity.kind == EntityKind::Pet) {
        constexpr int kNormalAttackSpeed = 10000;  // at 0 its attack clips would stand still
        entity.attributes[world_.Id("EntityProp.attr_attack_speed")] = kNormalAttackSpeed;
    }
    // The map never moves its elements, so this address can be kept in `viewers_` until the entity
    // is removed.
    Entity& added = entities_.emplace(lastId_, std::move(entity)).first->second;
    if (added.connection) {
        viewers_.push_back(&added);
        ScheduleTick();
    }
    return added;
}

void Simulation::Remove(const Entity& entity) {
    HideFromAll(entity);
    // Compares addresses, so `entity` has to be the stored one and not a copy. It must leave the
    // list before the map destroys it.
    std::erase(viewers_, &entity);
    // The key is a copy because `entity` itself lies in the element that is destroyed.
    entities_.erase(EntityId{entity.id});
}

Entity* Simulation::Find(EntityId id) {
    const auto found = entities_.find(id);
    return found == entities_.end() ? nullptr : &found->second;
}

Entity& Simulation::Named(const std::string& who) {
    if (who == "me") {
        if (viewers_.empty()) throw std::runtime_error("nobody plays");
        // Add appends, so the first is the one who has been in the game longest.
        return *viewers_.front();
    }
    if (Entity* entity = Find(static_cast<EntityId>(std::stoi(who)))) return *entity;
    throw std::runtime_error("there is no entity " + who);
}

bool Simulation::IsAlone(const Entity& player) const {
    return std::ranges::none_of(viewers_, [&](const Entity* other) {
        return other != &player && other->scene == player.scene;
    });
}

std::vector<Entity*> Simulation::InScene(int scene, EntityKind kind) {
    std::vector<Entity*> found;
    for (Entity& entity : entities_ | std::views::values) {
        if (entity.kind == kind && entity.scene == scene) found.push_back(&entity);
    }
    return found;
}

std::vector<Entity*> Simulation::Watched(EntityKind kind) {
    std::vector<Entity*> found;
    for (Entity& entity : entities_ | std::views::values) {
        if (entity.kind == kind && std::ranges::count(viewers_, entity.scene, &Entity::scene) > 0) {
            found.push_back(&entity);
        }
    }
    return found;
}

const Ground& Simulation::GroundOf(const Entity& entity) const {
    return world_.GroundOf(entity.scene);
}

// When all 12 tries are blocked the centre itself is returned, without a check that one can stand
// there.
Cell Simulation::FreeCellNear(int scene, Cell centre, float radius) {
    constexpr int kTries = 12;
    for (int i = 0; i < kTries; ++i) {
        const Cell cell = dice.Around(centre, radius);
        if (world_.GroundOf(scene).IsFree(centre, cell)) return cell;
    }
    return centre;
}

// ---- attributes ----

void Simulation::SetAttribute(Entity& entity, std::string_view name, std::int64_t value) const {
    const std::int16_t id = world_.Id(fmt::format("EntityProp.{}", name));
    // A missing attribute is created as 0, so setting it to 0 changes nothing: no message, no
    // hook. Hooks run after the value is stored and sent.
    if (std::exchange(entity.attributes[id], value) == value) return;
    if (entity.connection) entity.connection->Send(MsgUpdPlayerPropsDataNotify{id, value});
    TellOthers(entity, MsgMeetEntityExDataNotify{.eid = entity.id, .exdata64 = {{id, value}}});
    const auto [hook, end] = attributeHooks_.equal_range(id);
    for (auto it = hook; it != end; ++it) it->second(entity);
}

void Simulation::OnAttribute(std::string_view name, std::function<void(Entity&)> hook) {
    attributeHooks_.emplace(world_.Id(fmt::format("EntityProp.{}", name)), std::move(hook));
}

std::int64_t Simulation::Attribute(const Entity& entity, std::string_view name) const {
    const auto found = entity.attributes.find(world_.Id(fmt::format("EntityProp.{}", name)));
    return found == entity.attributes.end() ? 0 : found->second;
}

void Simulation::SetSpeed(Entity& entity, int speed) const {
    entity.speed = speed;
    SetAttribute(entity, "attr_move_speed", speed);
}

// ---- walks ----

void Simulation::Walk(Entity& entity, Cell to) const {
    // One that already walks is only turned; its new point goes out with a later announcement from
    // Step. Walk can thus be called often without a message each time.
    const bool wasStanding = entity.route.empty();
    entity.route = {to};
    if (wasStanding) Announce(entity);
}

void Simulation::Halt(Entity& entity) const {
    if (entity.route.empty()) return;
    entity.route.clear();
    // With no route left, the point ahead is its own cell, which stops it there on the clients.
    Announce(entity);
}

// Spends one tick's way, across several corners if need be. With 3 cells to go, a corner 1 cell
// off is reached and dropped, and the other 2 cells lead towards the next. On a corner already
// reached the direction is kept, as there is none to compute.
void Simulation::Step(Entity& entity) const {
    float cells = entity.CellsPerSecond() * static_cast<float>(kTickSeconds);
    while (cells > 0 && !entity.route.empty()) {
        const Cell corner = entity.route.front();
        const float distance = Distance(entity.cell, corner);
        if (distance > 0) entity.direction = DirectionOf(corner - entity.cell);
        entity.cell = Towards(entity.cell, corner, cells);
        if (distance <= cells) entity.route.pop_front();
        cells -= distance;
    }
    // The id shifts the turn, so that even and odd ids announce in alternate ticks. An arrival is
    // announced at once.
    if (entity.route.empty() || (ticks_ + entity.id) % kTicksPerAnnouncement == 0) Announce(entity);
}

// Follows the route from the entity's cell for the lead's length, round corners too, but not
// beyond its end. A point that was the last one announced is not sent again.
void Simulation::Announce(Entity& entity) const {
    Cell ahead = entity.cell;
    float cells = entity.CellsPerSecond() * kLeadSeconds;
    for (const Cell corner : entity.route) {
        const float distance = Distance(ahead, corner);
        ahead = Towards(ahead, corner, cells);
        if ((cells -= distance) <= 0) break;
    }
    if (std::exchange(entity.announced, ahead) == ahead) return;
    TellOthers(entity, MsgEntityMoveNotify{entity.id, world_.Id("SceneProp.Avatar_Run"), ahead.X(),
                                           ahead.Y(), entity.direction});
}

void Simulation::Jump(Entity& entity, Cell to, std::string_view moveType) const {
    const std::int16_t type = world_.Id(fmt::format("SceneProp.{}", moveType));
    // Has to be read before the route is cleared.
    const bool wasWalking = !entity.route.empty();
    entity.route.clear();
    entity.cell = to;
    TellAll(entity, MsgEntityMoveNotify{entity.id, type, to.X(), to.Y(), entity.direction});
    if (wasWalking) Announce(entity);  // or clients would walk it back to its old point
}

}  // namespace game::server
