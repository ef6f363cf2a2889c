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

Scenes::Scenes(const World& world, Accounts& accounts) : world_(world), accounts_(accounts) {}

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
    for (const Hook& hook : enterGameHooks_) hook(player);
    Enter(player);
    Report::Line(fmt::format("{} enters scene {}", character.name, character.scene));
}

void Scenes::End(Connection& connection) {
    const auto found = players_.find(connection.characterId);
    if (found == players_.end() || found->second.connection != &connection) return;
    for (const Hook& hook : leaveGameHooks_) hook(found->second);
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
    for (const Hook& hook : enterSceneHooks_) hook(player);
    for (const Player& other : players_ | std::views::values) {
        if (&other == &player || other.character.scene != character.scene) continue;
        player.connection->Send(Appearance(other.entityId, other.character));
    }
    TellOthers(player, Appearance(player.entityId, character));
}

void Scenes::Leave(const Player& player) {
    TellOthers(player, MsgMapByeNotify{.eid = player.entityId});
}

void Scenes::Transfer(Player& player, const Place& place) {
    Leave(player);
    player.character.scene = place.scene;
    player.character.x = place.x;
    player.character.y = place.y;
    player.character.direction = place.direction;
    accounts_.Update(player.character);
    Enter(player);
}

}  // namespace game::server
