/*
 * Defines the record that describes one title, together with the two enumerations that classify
 * it; it has no logic of its own, so whoever fills it must keep its fields consistent.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/base/Value.h"

namespace game {

enum class DesType : std::int32_t { Act = 0, Vip = 1, Ach = 2, Limited = 3 };

// The underlying type is fixed, so a number outside 0 to 26 can be held too, without having a name
// here.
enum class DesName : std::int32_t {
    Null = 0,  // "NULL" for scripts
    FirstSoldier = 1,
    FirstRabbi = 2,
    FirstTaoist = 3,
    Cut = 4,
    Stand = 5,
    Him = 6,
    Battle = 7,
    OverLord = 8,
    Hero = 9,
    NoOne = 10,
    SoldierHonour = 11,
    RabbiHonour = 12,
    TaoistHonour = 13,
    Embarrass = 14,
    RichTall = 15,
    RichPretty = 16,
    RealRichTall = 17,
    RealRichPretty = 18,
    Mars = 19,
    Gamo = 20,
    Duel = 21,
    Invincible = 22,
    MarryMan = 23,
    MarryWoman = 24,
    Ward = 25,
    Unmatch = 26
};

/// The description of a title that a player can earn.
struct DesItemInfo {
    using ResonFun = engine::Delegate<void()>;

    std::int32_t index = 0;
    DesName desName = DesName::Null;
    std::int32_t DesRare = 0;
    DesType desType = DesType::Act;
    // Takes no argument and returns nothing, like ActiveReason, so a result can reach the caller
    // only through a side effect.
    ResonFun GetReason;
    ResonFun ActiveReason;
    std::string GetCons;
    std::vector<std::int32_t> Repel;
    float KeepTime = 0;
    bool isActive = false;
    bool isShow = false;
    engine::Args AddNature;
    std::int32_t geneid = 0;
};

}  // namespace game
