/*
 * Names the numbers of a settings table that belongs to the scripts. They are independent of
 * SettingFlagType: 1 is AutoUseHPRecovery here but QualityLevel there, so the two must not be
 * mixed.
 */
#pragma once

#include <cstdint>

namespace game {

/// The entries of the scripts' own settings table (`LuaSystemSettingManager`).
enum class SystemSettingEnum : std::int32_t {
    AutoUseHPRecovery = 1,
    AutoUseMPRecovery = 2,
    AutoBattleRangeScreen = 3,
    AutoBattleRangeFixed = 4,
    AutoPickOrdinaryEquipments = 5,
    AutoPickSuperEquipments = 6,
    AutoPickGems = 7,
    AutoPickRecoveries = 8,
    AutoPickRings = 9,
    AutoPickGold = 10,
    AutoPickOthers = 11,
    EnableAutoPick = 12,
    EnableAutoBuyRecoveries = 13,
    EnableAutoSell = 14,
    EnableAutoSwallow = 15,
    EnableAutoRevive = 16,
    DisplaySysMessage = 17,
    DisplayWorldMessage = 18,
    DisplayWorldGroupMessage = 19,
    DisplayGroupMessage = 20,
    DisplayHornMessage = 21,
    DisplayGuildMessage = 22,
    DisplayNearbyMessage = 23,
    BossAttention = 24,
    AutoDecomposeJuhun = 25,
    Shield_OtherPlayers = 26,
    Shield_OtherMonsters = 27,
    // This pair and the next mark the bounds of number ranges. A number between them, such as
    // 1005, has no name here but is still a valid value of the enumeration, because its underlying
    // type is fixed.
    StoryTriggerStart = 1000,
    StoryTriggerEnd = 1100,
    AnimStart = 2000,
    AnimEnd = 3000
};

}  // namespace game
