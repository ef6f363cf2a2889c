#include "localserver/features/Progress.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <string_view>

#include "localserver/Control.h"
#include "localserver/features/Vitals.h"
#include "localserver/game/Scenes.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

constexpr std::int16_t kHighestLevel = 999;
constexpr std::int64_t kExperiencePerLevel = 100;

struct Currency {
    std::string_view word;
    const char* id;
    std::int32_t Character::*amount;
};
constexpr Currency kCurrencies[] = {
    {"money", "ItemProp.Things_money", &Character::money},
    {"diamonds", "ItemProp.Things_diamonds", &Character::diamonds},
    {"bound", "ItemProp.Things_bindDiamonds", &Character::boundDiamonds},
    {"sp", "ItemProp.Things_skill_sp", &Character::skillPoints},
};

const Currency& FindCurrency(const std::string& word) {
    const Currency* found = std::ranges::find(kCurrencies, word, &Currency::word);
    if (found == std::end(kCurrencies)) throw std::runtime_error("there is no " + word);
    return *found;
}

std::int64_t NeededExperience(const Character& character) {
    return kExperiencePerLevel * character.level;
}

void AddClamped(std::int32_t& value, std::int64_t amount) {
    value = static_cast<std::int32_t>(std::clamp<std::int64_t>(value + amount, 0, INT32_MAX));
}

void SendLevel(const Player& player, std::int64_t gain) {
    player.connection->Send(
        MsgUpdPlayerLvlExpNotify{.mExperience = player.character.experience,
                                 .mExperienceNext = NeededExperience(player.character),
                                 .mLevel = player.character.level,
                                 .mExperienceAdd = gain});
}

}  // namespace

Progress::Progress(const Services& services)
    : world_(services.world),
      accounts_(services.accounts),
      scenes_(services.scenes),
      vitals_(services.features.Get<Vitals>(services)) {
    scenes_.OnEnterGame([this](const Player& player) { SendAll(player); });
    services.control.On("give", [this](const std::string& arguments) {
        Give(arguments);
        return "ok";
    });
}

void Progress::AddExperience(Player& player, std::int32_t amount) const {
    if (amount <= 0) return;
    Character& character = player.character;
    character.experience += amount;
    while (character.level < kHighestLevel && character.experience >= NeededExperience(character)) {
        character.experience -= NeededExperience(character);
        ++character.level;
    }
    character.experience = std::min(character.experience, NeededExperience(character));
    SendLevel(player, amount);
    const int gained = character.level - player.entity.level;
    if (gained == 0) return;
    vitals_.LevelUp(player);
    AddPower(player, gained * world_.callings.Get(character.career).PowerPerLevel());
}

void Progress::RaiseToLevel(Player& player, int level) const {
    std::int64_t missing = -player.character.experience;
    for (int step = player.character.level; step < std::min<int>(level, kHighestLevel); ++step) {
        missing += kExperiencePerLevel * step;
    }
    AddExperience(player, static_cast<std::int32_t>(missing));
}

void Progress::AddPower(Player& player, std::int32_t amount) const {
    AddClamped(player.character.power, amount);
    SendPower(player);
}

void Progress::AddCurrency(Player& player, const std::string& currency, std::int32_t amount) const {
    const Currency& kind = FindCurrency(currency);
    std::int32_t& owned = player.character.*kind.amount;
    AddClamped(owned, amount);
    player.connection->Send(MsgUpdPlayerCapitalNotify{.type = world_.Id(kind.id), .value = owned});
}

void Progress::SendAll(const Player& player) const {
    MsgUpdPlayerDetailNotify details{
        .bagslot = kBagPlaces, .cloth = player.entity.cloth, .weapon = player.entity.weapon};
    for (const Currency& kind : kCurrencies) {
        details.capitals.push_back({world_.Id(kind.id), player.character.*kind.amount});
    }
    player.connection->Send(details);
    SendLevel(player, /*gain=*/0);
    SendPower(player);
}

void Progress::SendPower(const Player& player) const {
    player.connection->Send(MsgUpdPlayerPropsDataNotify{
        world_.Id("EntityProp.attr_combat_data_num"), player.character.power});
}

void Progress::Give(const std::string& arguments) const {
    std::istringstream in(arguments);
    std::string what;
    std::int32_t amount = 0;
    if (!(in >> what >> amount)) throw std::runtime_error("give WHAT AMOUNT");
    if (scenes_.PlayerCount() == 0) throw std::runtime_error("nobody plays");
    for (Player& player : scenes_.Players()) {
        if (what == "exp") {
            AddExperience(player, amount);
        } else if (what == "power") {
            AddPower(player, amount);
        } else {
            AddCurrency(player, what, amount);
        }
        accounts_.Update(player.character);
    }
    accounts_.SaveChanges();
}

}  // namespace game::server
