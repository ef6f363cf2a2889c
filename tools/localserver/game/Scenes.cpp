#include "localserver/game/Scenes.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <optional>

#include "localserver/Clock.h"
#include "localserver/Report.h"
#include "localserver/sim/Ground.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

constexpr double kSaveSeconds = 5;
constexpr double kReturnSeconds = 30;  // for which a fight waits for who has lost his connection
// In cells.
constexpr float kElbowRoom = 5;
constexpr float kFewSteps = 8;
constexpr float kFarAside = 30;

/// Where it last was, unless the maps have changed since.
Place PlaceOf(const Character& character, const World& world) {
    const MapRow* map = world.maps.Find(character.scene);
    if (!map) return world.start;
    const Cell cell{static_cast<float>(character.x), static_cast<float>(character.y)};
    if (!map->ground->IsNearlyWalkable(cell)) return map->arrival;
    return {character.scene, cell, character.direction};
}

}  // namespace

Scenes::Scenes(const World& world, Accounts& accounts, Simulation& sim, const Clock& clock)
    : world_(world), accounts_(accounts), sim_(sim), clock_(clock) {
    sim.Every(kSaveSeconds, [this] {
        for (Player& player : Players()) Save(player);
        accounts_.SaveChanges();
    });
}

void Scenes::Begin(Connection& connection, std::int64_t characterId) {
    if (connection.stage == Stage::Playing) throw BadBytes("a second character enters");
    if (const auto before = players_.find(characterId); before != players_.end()) {
        Connection& old = *before->second.connection;
        old.Send(MsgBeKicked{});
        old.Finish();
        End(old);
    }
    const std::optional<Character> found = accounts_.Find(characterId);
    if (!found) throw BadBytes("an unknown character enters");
    const Character& character = *found;
    connection.stage = Stage::Playing;
    connection.characterId = characterId;
    Entity& entity = sim_.Add({.kind = EntityKind::Player,
                               .staticId = character.career,
                               .name = character.name,
                               .gender = character.gender,
                               .connection = &connection});
    Player& player =
        players_.emplace(characterId, Player{&connection, entity, character}).first->second;
    ++playerCount_;
    connection.Send(MsgUpdPlayerBaseNotify{.mName = character.name,
                                           .mPid = character.id,
                                           .mJob = character.career,
                                           .mGender = character.gender});
    for (const Hook& hook : enterGameHooks_) hook(player);
    Transfer(player, BesideOthers(entity, PlaceOf(character, world_)));
    absences_.erase(characterId);
    Report::Line(fmt::format("{} enters scene {}", character.name, entity.scene));
}

void Scenes::End(Connection& connection) {
    const auto found = players_.find(connection.characterId);
    if (found == players_.end() || found->second.connection != &connection) return;
    for (const Hook& hook : leaveGameHooks_) hook(found->second);
    const Entity& entity = found->second.entity;
    if (entity.IsAlive())  // who has fallen comes back whole, and his fight is over
        absences_[connection.characterId] = {clock_.Now(), entity.health, entity.mana,
                                             std::max(0.0, sim_.Now() - entity.lastFight)};
    Save(found->second);
    accounts_.SaveChanges();
    sim_.Remove(entity);
    Report::Line(fmt::format("{} leaves", found->second.character.name));
    players_.erase(found);
    --playerCount_;
}

std::optional<Absence> Scenes::AbsenceOf(std::int64_t character) const {
    const auto found = absences_.find(character);
    if (found == absences_.end()) return {};
    const bool isRecent = std::abs(clock_.Now() - found->second.since) <= kReturnSeconds;
    return isRecent ? std::optional(found->second) : std::nullopt;
}

void Scenes::Transfer(Player& player, const Place& place) {
    Entity& entity = player.entity;
    sim_.ChangeScene(entity, place);
    entity.safeUntil = sim_.Now() + kLoadingSeconds;
    Save(player);
    player.connection->Send(MsgMapSelfEnterNotify{entity.id, place.scene, place.cell.X(),
                                                  place.cell.Y(), place.direction});
    for (const Hook& hook : enterSceneHooks_) hook(player);
    sim_.ShowNew();
}

Place Scenes::BesideOthers(const Entity& newcomer, Place place) {
    const Cell centre = place.cell;
    const auto isTaken = [&] {
        return std::ranges::any_of(sim_.RealPlayers(), [&](const Entity* other) {
            return other != &newcomer && other->scene == place.scene &&
                   Distance(other->cell, place.cell) < kElbowRoom;
        });
    };
    const auto leadsAway = [&](const MapRow::Portal& portal, Cell cell) {
        return Distance(cell, portal.cell) <
               std::min(MapRow::Portal::kReach, Distance(centre, portal.cell));
    };
    for (float radius = kFewSteps; isTaken() && radius < kFarAside; ++radius) {
        const Cell cell = sim_.FreeCellNear(place.scene, centre, radius);
        const auto& portals = world_.maps.Get(place.scene).portals;
        if (std::ranges::any_of(portals,
                                [&](const auto& portal) { return leadsAway(portal, cell); }))
            continue;
        place.cell = {static_cast<float>(cell.X()), static_cast<float>(cell.Y())};
    }
    return place;
}

void Scenes::Save(Player& player) {
    const Entity& entity = player.entity;
    if (entity.scene == 0) return;
    // Who leaves the game dead comes back alive, where the map begins.
    const Cell cell = entity.IsAlive() ? entity.cell : world_.maps.Get(entity.scene).arrival.cell;
    player.character.scene = entity.scene;
    player.character.x = cell.X();
    player.character.y = cell.Y();
    player.character.direction = entity.direction;
    accounts_.Update(player.character);
}

}  // namespace game::server
