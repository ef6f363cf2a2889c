/*
 * Keeps each viewer's client in step with the entities round it. A viewer's `sight` holds the ids
 * that its client has been told of: UpdateSight adds an id and sends the meeting, or erases it and
 * sends the farewell. TellOthers picks its receivers by the same set, so a client hears of later
 * changes only between the two. ShowNew does this for all viewers; removal and a change of scene
 * go through HideFromAll instead.
 */
#include "localserver/sim/Simulation.h"

#include <ranges>

#include "localserver/game/World.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

// In cells. The gap keeps what walks along the edge from coming and going.
constexpr float kComesIntoSight = 130;
// At a distance of 140 an entity already in sight stays there, while one not yet in sight is not
// shown.
constexpr float kLeavesSight = 150;

void SendMeeting(const Entity& entity, const Entity* owner, Connection& connection) {
    const auto staticId = static_cast<std::uint16_t>(entity.staticId);
    const std::int16_t x = entity.cell.X(), y = entity.cell.Y(), dir = entity.direction;
    switch (entity.kind) {
        case EntityKind::Player:
            return connection.Send(
                MsgMapMeetPlayerNotifyEx{.eid = entity.id,
                                         .staticid = static_cast<std::int16_t>(staticId),
                                         .gender = entity.gender,
                                         .level = entity.level,
                                         .maxhp = entity.maxHealth,
                                         .hp = entity.health,
                                         .maxmp = entity.maxMana,
                                         .mp = entity.mana,
                                         .name = entity.name,
                                         .cloth = entity.cloth,
                                         .weapon = entity.weapon,
                                         .wings = entity.wings,
                                         .dir = dir,
                                         .posx = x,
                                         .posy = y});
        case EntityKind::Monster:
            return connection.Send(MsgMapMeetMonsterNotify{
                entity.id, staticId, entity.name, entity.maxHealth, entity.health, dir, x, y});
        case EntityKind::Person:
            return connection.Send(
                MsgMapMeetNPCNotify{entity.id, staticId, entity.name, dir, x, y});
        case EntityKind::Drop:
            return connection.Send(
                MsgMapMeetItemNotify{.eid = entity.id,
                                     .staticid = entity.staticId,
                                     .count = static_cast<std::int16_t>(entity.count),
                                     .posx = x,
                                     .posy = y,
                                     .bossposx = entity.origin.X(),
                                     .bossposy = entity.origin.Y()});
        case EntityKind::Ground:
            return connection.Send(
                MsgMapMeetSkillNotify{entity.id, staticId, x, y, dir, entity.owner});
        // An owner that is not found gives pid 0 and an empty name; one without a connection still
        // gives its name.
        case EntityKind::Pet:
            return connection.Send(MsgMapMeetPetNotify{
                .eid = entity.id,
                .staticid = staticId,
                .name = entity.name,
                .ownerpid = owner && owner->connection ? owner->connection->characterId : 0,
                .ownername = owner ? owner->name : std::string(),
                .hp = entity.health,
                .maxhp = entity.maxHealth,
                .dir = dir,
                .posx = x,
                .posy = y,
                .level = entity.level});
    }
}

}  // namespace

void Simulation::ShowNew() {
    for (Entity* viewer : viewers_) UpdateSight(*viewer);
}

// Hiding comes first, while the viewers' sets still hold the id. The entity's own set must be
// emptied too, or ids left in it would count as shown and never be sent again. The new
// surroundings follow with the next UpdateSight.
void Simulation::ChangeScene(Entity& entity, const Place& place) {
    HideFromAll(entity);
    entity.sight.clear();  // a client drops all actors when it enters a scene
    entity.route.clear();
    entity.target = 0;
    entity.scene = place.scene;
    entity.cell = place.cell;
    entity.direction = place.direction;
}

// The message has to go out before the ids are erased, since TellOthers finds its receivers by
// them.
void Simulation::HideFromAll(const Entity& entity) {
    TellOthers(entity, MsgMapByeNotify{entity.id});
    for (Entity* viewer : viewers_) viewer->sight.erase(entity.id);
}

void Simulation::UpdateSight(Entity& viewer) {
    for (const Entity& entity : entities_ | std::views::values) {
        // Entities of other scenes get no farewell here, so whatever changes an entity's scene
        // must hide it first, as ChangeScene does.
        if (entity.scene != viewer.scene || &entity == &viewer) continue;
        if (entity.kind == EntityKind::Drop && entity.owner != viewer.id) continue;
        const float distance = Distance(entity.cell, viewer.cell);
        // Erasing tells whether the id was there, so the farewell is sent once. Inserting stands
        // last in the other condition: a dead monster is then not noted as seen, and can still be
        // shown once it lives. One that dies in sight stays in sight.
        if (distance > kLeavesSight) {
            if (viewer.sight.erase(entity.id)) viewer.connection->Send(MsgMapByeNotify{entity.id});
        } else if (distance <= kComesIntoSight &&
                   (entity.kind != EntityKind::Monster || entity.IsAlive()) &&
                   viewer.sight.insert(entity.id).second) {
            Show(entity, *viewer.connection);
        }
    }
}

void Simulation::Show(const Entity& entity, Connection& connection) {
    SendMeeting(entity, Find(entity.owner), connection);
    MsgMeetEntityExDataNotify attributes{.eid = entity.id};
    for (const auto& [id, value] : entity.attributes) {
        // Zeros are left out, as Attribute also reads a missing value as 0.
        if (value != 0) attributes.exdata64.push_back({id, value});
    }
    for (const auto& [id, text] : entity.textAttributes) attributes.exdatastr.push_back({id, text});
    if (!attributes.exdata64.empty() || !attributes.exdatastr.empty()) connection.Send(attributes);
    // Announce told only those who saw the entity at that time, so a newcomer gets the last
    // announced point here.
    if (!entity.route.empty()) {
        connection.Send(MsgEntityMoveNotify{entity.id, world_.Id("SceneProp.Avatar_Run"),
                                            entity.announced.X(), entity.announced.Y(),
                                            entity.direction});
    }
}

}  // namespace game::server
