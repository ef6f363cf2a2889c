#include "localserver/game/Scenes.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <ranges>

#include "localserver/Report.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

constexpr std::int64_t kFullHealth = 100;

MsgMapMeetPlayerNotifyEx Appearance(std::uint16_t entityId, const Character& character) {
    return {.eid = entityId,
            .staticid = character.career,
            .gender = character.gender,
            .level = character.level,
            .maxhp = kFullHealth,
            .hp = kFullHealth,
            .name = character.name,
            .dir = character.direction,
            .posx = character.x,
            .posy = character.y};
}

}  // namespace

Scenes::Scenes(Router& router, const World& world, Accounts& accounts, const Clock& clock)
    : world_(world), accounts_(accounts), clock_(clock) {
    router.On<MsgEnterSceneRequest>(Stage::Playing,
                                    [this](Connection& c, const auto& m) { GoThrough(c, m.sid); });
    router.On<MsgPlayerRunRequest>(Stage::Playing, [this](Connection& c, const auto& m) {
        Move(c, m.sceneid, m.posx, m.posy);
    });
    router.On<MsgPlayerStopMoveRequest>(Stage::Playing, [this](Connection& c, const auto& m) {
        Move(c, m.sceneid, m.posx, m.posy);
    });
    router.On<MsgEntityTurnRequest>(Stage::Playing,
                                    [this](Connection& c, const auto& m) { Turn(c, m.dir); });
}

template <class Message>
void Scenes::TellOthers(const Player& player, const Message& message) {
    for (const Player& other : players_ | std::views::values) {
        if (&other != &player && other.character.scene == player.character.scene) {
            other.connection->Send(message);
        }
    }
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
    Player& player =
        players_.emplace(characterId, Player{&connection, FreeEntityId(), character}).first->second;
    ++playerCount_;
    connection.Send(MsgUpdPlayerBaseNotify{.mName = character.name,
                                           .mPid = character.id,
                                           .mJob = character.career,
                                           .mGender = character.gender});
    connection.Send(MsgSyncWorldTimeNotify{.nowtime = static_cast<std::int32_t>(clock_.Now())});
    Enter(player);
    Report::Line(fmt::format("{} enters scene {}", character.name, character.scene));
}

void Scenes::End(Connection& connection) {
    const auto found = players_.find(connection.characterId);
    if (found == players_.end() || found->second.connection != &connection) return;
    Leave(found->second);
    accounts_.Update(found->second.character);
    Report::Line(fmt::format("{} leaves", found->second.character.name));
    players_.erase(found);
    --playerCount_;
}

std::uint16_t Scenes::FreeEntityId() const {
    // The monsters have the first ones.
    auto id = static_cast<std::uint16_t>(world_.monsters.size() + 1);
    while (std::ranges::count(players_ | std::views::values, id, &Player::entityId) > 0) ++id;
    return id;
}

void Scenes::Enter(Player& player) {
    const Character& character = player.character;
    player.connection->Send(MsgMapSelfEnterNotify{.eid = player.entityId,
                                                  .sceneid = character.scene,
                                                  .posx = character.x,
                                                  .posy = character.y,
                                                  .dir = character.direction});
    for (std::size_t i = 0; i < world_.monsters.size(); ++i) {
        const Monster& monster = world_.monsters[i];
        if (monster.place.scene != character.scene) continue;
        player.connection->Send(MsgMapMeetMonsterNotify{.eid = static_cast<std::uint16_t>(i + 1),
                                                        .staticid = monster.kind,
                                                        .name = monster.name,
                                                        .maxhp = monster.health,
                                                        .hp = monster.health,
                                                        .dir = monster.place.direction,
                                                        .posx = monster.place.x,
                                                        .posy = monster.place.y});
    }
    for (const Player& other : players_ | std::views::values) {
        if (&other == &player || other.character.scene != character.scene) continue;
        player.connection->Send(Appearance(other.entityId, other.character));
    }
    TellOthers(player, Appearance(player.entityId, character));
}

void Scenes::Leave(const Player& player) {
    TellOthers(player, MsgMapByeNotify{.eid = player.entityId});
}

void Scenes::GoThrough(Connection& connection, int portal) {
    const auto found = world_.portals.find(portal);
    if (found == world_.portals.end()) {
        return connection.Send(MsgEnterSceneResponse{static_cast<int>(ErrorCode::InvalidScene)});
    }
    Player& player = PlayerOf(connection);
    Leave(player);
    const Place& place = found->second;
    player.character.scene = place.scene;
    player.character.x = place.x;
    player.character.y = place.y;
    player.character.direction = place.direction;
    accounts_.Update(player.character);
    connection.Send(MsgEnterSceneResponse{});
    Enter(player);
}

void Scenes::Move(Connection& connection, int scene, int hundredthsX, int hundredthsY) {
    Player& player = PlayerOf(connection);
    // What was on its way while the scene changed tells of the old one.
    if (scene != player.character.scene) return;
    player.character.x = static_cast<std::int16_t>(hundredthsX / 100);
    player.character.y = static_cast<std::int16_t>(hundredthsY / 100);
    if (const auto run = world_.IdOf("SceneProp.Avatar_Run")) {
        TellOthers(player, MsgEntityMoveNotify{.eid = player.entityId,
                                               .movetype = *run,
                                               .posx = player.character.x,
                                               .posy = player.character.y,
                                               .dir = player.character.direction});
    }
}

void Scenes::Turn(Connection& connection, int direction) {
    Player& player = PlayerOf(connection);
    player.character.direction = static_cast<std::int16_t>(direction);
    TellOthers(player, MsgEntityTurnNotify{player.entityId, player.character.direction});
}

}  // namespace game::server
