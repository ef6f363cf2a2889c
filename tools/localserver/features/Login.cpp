#include "localserver/features/Login.h"

#include <algorithm>
#include <ranges>
#include <string>
#include <vector>

#include "localserver/Text.h"
#include "localserver/features/Sights.h"
#include "localserver/game/Names.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"

namespace game::server {

namespace {

/// Gives a new character its weapon, and what everybody sets out with.
void Outfit(Character& character, const World& world) {
    const auto add = [&](int item, int count, int position) {
        character.stacks.push_back({++character.lastStackId, item, static_cast<std::int16_t>(count),
                                    static_cast<std::int16_t>(position)});
    };
    int position = 0;
    for (const auto& [item, count] : world.startItems) add(item, count, ++position);
    const int weapon = world.callings.Get(character.career).weapon;
    add(weapon, 1, -world.items.Get(weapon).kind);
}

}  // namespace

Login::Login(const Services& services)
    : world_(services.world),
      accounts_(services.accounts),
      scenes_(services.scenes),
      sights_(services.features.Get<Sights>(services)) {
    Router& router = services.router;
    router.On<MsgEnterServerRequest>(Stage::Connected,
                                     [this](Connection& c, const auto& m) { EnterServer(c, m); });
    router.On<MsgCreatePlayerRequest>(
        Stage::Listed, [this](Connection& c, const auto& m) { CreateCharacter(c, m); });
    router.On<MsgEnterGameRequest>(Stage::Listed,
                                   [this](Connection& c, const auto& m) { EnterGame(c, m.pid); });
}

void Login::EnterServer(Connection& connection, const MsgEnterServerRequest& request) {
    if (connection.isCross) throw BadBytes("MsgEnterServerRequest came to the cross server");
    if (connection.stage == Stage::Playing) throw BadBytes("MsgEnterServerRequest comes too late");
    if (!accounts_.IsTokenValid(request.aid, request.token)) {
        return connection.Send(MsgEnterServerResponse{Code(ErrorCode::AccountTokenIsInvalid), {}});
    }
    connection.accountId = request.aid;
    connection.stage = Stage::Listed;
    MsgEnterServerResponse response;
    for (const Character& character : accounts_.CharactersOf(request.aid)) {
        response.PlayerList.emplace_back(
            PlayerInfo{.pid = character.id,
                       .level = character.level,
                       .PlayerName = character.name,
                       .Gender = character.gender,
                       .mclass = character.career,
                       .sid = world_.home.id,
                       .sceneid = character.scene,
                       .cloth = character.Worn(world_.Id("ItemProp.ItemType_Equip_Cloth")),
                       .weapon = character.Worn(world_.Id("ItemProp.ItemType_Equip_Weapon")),
                       .wings = character.Worn(world_.Id("ItemProp.ItemType_Equip_Wing"))},
            std::string());
    }
    connection.Send(response);
}

ErrorCode Login::WhyNotNamed(const std::string& name) const {
    if (!IsPlain(name)) return ErrorCode::Contains_Special_Words;
    const bool isOfTheStory = std::ranges::any_of(
        world_.people | std::views::values,
        [&](const PersonRow& person) { return ToLower(person.name) == ToLower(name); });
    return isOfTheStory ? ErrorCode::Name_Exist : ErrorCode::Success;
}

void Login::CreateCharacter(Connection& connection, const MsgCreatePlayerRequest& request) {
    const std::string name = Trimmed(request.PlayerName);
    const ErrorCode refusal =
        world_.callings.contains(request.career) ? WhyNotNamed(name) : ErrorCode::InvalidParam;
    if (refusal != ErrorCode::Success) {
        return connection.Send(MsgCreatePlayerResponse{Code(refusal)});
    }
    const Place& start = world_.start;
    Character character{.accountId = connection.accountId,
                        .name = name,
                        .career = request.career,
                        .gender = request.gender,
                        .scene = start.scene,
                        .x = start.cell.X(),
                        .y = start.cell.Y(),
                        .direction = start.direction};
    Outfit(character, world_);
    sights_.Prepare(character);
    const ErrorCode error = accounts_.Create(character);
    connection.Send(MsgCreatePlayerResponse{Code(error), character.id});
}

void Login::EnterGame(Connection& connection, std::int64_t characterId) {
    const auto character = accounts_.Find(characterId);
    if (!character || character->accountId != connection.accountId) {
        return connection.Send(MsgEnterGameResponse{Code(ErrorCode::InvalidParam)});
    }
    sights_.Send(connection, *character);  // clients read them when the response comes
    connection.Send(MsgEnterGameResponse{});
    connection.Send(MsgPlayerEnterGameNotify{character->scene});
    scenes_.Begin(connection, character->id);
}

}  // namespace game::server
