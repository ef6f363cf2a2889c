#pragma once

#include <string>

#include "localserver/Arguments.h"
#include "localserver/Features.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/game/Rows.h"

namespace game::server {

class Bag;
class Pets;
class Progress;
struct Entity;
struct Player;

/// The story: a character is at one quest at a time, takes it from its giver, does it, and hands it
/// in to its receiver.
class Quests {
public:
    /// How near a player has to be to talk to a person or to pick a plant, in cells.
    static constexpr float kTalkingDistance = 32;

    explicit Quests(const Services& services);

    /// The quest that the player can take from that person or hand in to it, or 0.
    int BusinessWith(const Character& character, int person) const;
    /// One more of a monster was killed, or of a plant picked.
    void Count(Player& player, QuestRow::Kind kind, int target) const;

private:
    void Offer(Player& player, int quest) const;
    void Set(Player& player, QuestState state) const;
    /// Brings state and count in line with what the player has done, owns, and where it is.
    void Review(Player& player) const;
    void Finish(Player& player) const;
    ErrorCode WhyNot(const Player& player, int quest, QuestState state) const;
    std::string Order(Player& player, Arguments words) const;

    const World& world_;
    Simulation& sim_;
    Bag& bag_;
    Pets& pets_;
    Progress& progress_;
};

}  // namespace game::server
