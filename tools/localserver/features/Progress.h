#pragma once

#include <cstdint>
#include <string>

#include "localserver/Features.h"

namespace game::server {

class Vitals;
struct Player;

/// A character's level, experience, currencies and combat power: sends them to a player who enters
/// the game, and changes them.
class Progress {
public:
    explicit Progress(const Services& services);

    /// Raises the level as often as the experience is enough for. Takes none away.
    void AddExperience(Player& player, std::int32_t amount) const;
    /// Gives the experience that is missing for that level. Lowers none.
    void RaiseToLevel(Player& player, int level) const;
    void AddPower(Player& player, std::int32_t amount) const;
    /// `currency` is "money", "diamonds", "bound" or "sp". Amounts stop at 0 and at their maximum.
    void AddCurrency(Player& player, const std::string& currency, std::int32_t amount) const;

private:
    void SendAll(const Player& player) const;
    void SendPower(const Player& player) const;
    void Give(const std::string& arguments) const;

    const World& world_;
    Accounts& accounts_;
    Scenes& scenes_;
    Vitals& vitals_;
};

}  // namespace game::server
