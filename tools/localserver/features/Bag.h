#pragma once

#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "localserver/Features.h"
#include "localserver/accounts/Accounts.h"

namespace game::server {

class Fights;
class Progress;
class Vitals;
struct ItemRow;
struct Player;

/// What a player owns: adding and taking, drinking, wearing, splitting and selling.
class Bag {
public:
    explicit Bag(const Services& services);

    /// After items were added or taken.
    void OnChange(std::function<void(Player&)> hook) { changeHooks_.push_back(std::move(hook)); }

    /// All or nothing; false when there is no room.
    bool Add(Player& player, int item, int count) const;
    /// Equipment of another calling is left out, and better equipment is put on. What finds no room
    /// is paid for.
    void Reward(Player& player, int item, int count) const;
    void Take(Player& player, int item, int count) const;
    static int CountOf(const Character& character, int item);

private:
    ErrorCode Use(Player& player, Stack& stack) const;
    ErrorCode Drink(Player& player, Stack& stack, const ItemRow& item) const;
    ErrorCode Wear(Player& player, Stack& stack, const ItemRow& item) const;
    int SalePrice(int item) const;
    /// For a reward that found the bag full.
    void TellSold(const Player& player, int item, int count, int money) const;
    ErrorCode Sell(Player& player, Stack& stack, int count) const;
    ErrorCode Split(Player& player, std::int64_t id, std::int64_t count) const;
    /// `stack` is gone afterwards when nothing is left of it.
    void Reduce(Player& player, Stack& stack, int count) const;
    /// Runs the operation on the player's stack of that id, and answers.
    void Operate(Player& player, std::int64_t id,
                 const std::function<ErrorCode(Stack&)>& operation) const;
    void AddOrders(const Services& services) const;

    const World& world_;
    Simulation& sim_;
    Fights& fights_;
    Progress& progress_;
    Vitals& vitals_;
    std::vector<std::function<void(Player&)>> changeHooks_;
};

}  // namespace game::server
