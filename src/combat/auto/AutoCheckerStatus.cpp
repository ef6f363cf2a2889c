/*
 * Repeating timers drive this component, one for recovery and two for the bag, and their callbacks
 * hand the work to the scripts once the actor is known to be alive. Potion cool-downs run beside
 * them on countdown timers, one for each recovery type. Every tick of a countdown writes the
 * remaining seconds into a map, and that map is what the getters read and what decides whether a
 * new cool-down may start.
 */
#include "combat/auto/AutoCheckerStatus.h"

#include <algorithm>
#include <string_view>

#include "actor/BasicInfoFacade.h"
#include "actor/GhostExtension.h"
#include "core/time/TimeMgr.h"
#include "data/settings/SystemSettingEnum.h"
#include "script/lua/CallOrThrow.h"
#include "script/mediators/LuaItemMediator.h"
#include "script/mediators/LuaSystemSettingManager.h"
#include "script/queries/FuncIdDefine.h"
#include "script/queries/ItemLuaInfo.h"
#include "script/queries/Query.h"
#include "session/GameMain.h"

namespace game {

namespace {

constexpr const char* kRecoveryTimer = "AutoCheckStatusTimeName";
constexpr const char* kEquipmentTimer = "AutoEatEquipTimeName";
constexpr const char* kSellingTimer = "AutoSellLowItemTimeName";
/// The number of a `RecoveryType` follows.
constexpr std::string_view kCoolDownTimer = "MedicineCD";
constexpr float kRecoverySeconds = 1;
constexpr float kBagCheckSeconds = 3;
/// Equipment is consumed when fewer places are free.
constexpr int kFreePlaces = 5;

std::string Setting(SystemSettingEnum setting, const char* fallback) {
    return LuaSystemSettingManager::GetSystemSettingsConfigData(static_cast<int>(setting),
                                                                fallback);
}

// Text that is not a number gives 0, not 0.75: the fallback is only passed to the settings lookup
// and plays no part in the parsing.
float RatioSetting(SystemSettingEnum setting) {
    return engine::ParseFloat(Setting(setting, "0.75")).value_or(0);
}

// The auto attack state is tested first, so the setting is not even read outside the auto battle.
// Only text that parses to 1 counts as on.
bool IsOnInAutoBattle(SystemSettingEnum setting) {
    return GameMain::autoAttackState() && engine::ParseInt(Setting(setting, "1")) == 1;
}

void Repeat(const char* name, float seconds, TimeInterval callback) {
    TimeMgr::Instance().AddTimeInterval(name, TimerStruct::Every(seconds, std::move(callback)));
}

}  // namespace

void AutoCheckerStatus::InitComp(int eid, game::Ghost* ghost) {
    GhostComp::InitComp(eid, ghost);
    Repeat(kRecoveryTimer, kRecoverySeconds,
           TimeInterval::To<&AutoCheckerStatus::RecoveryCallBack>(this));
    Repeat(kEquipmentTimer, kBagCheckSeconds,
           TimeInterval::To<&AutoCheckerStatus::AutoEatEquipCallBack>(this));
    Repeat(kSellingTimer, kBagCheckSeconds,
           TimeInterval::To<&AutoCheckerStatus::AutoSellLowItemCallBack>(this));
}

// Timers are removed by name, so this list has to match the names that `InitComp` uses.
void AutoCheckerStatus::DisComp() {
    for (const char* timer : {kRecoveryTimer, kEquipmentTimer, kSellingTimer}) {
        TimeMgr::Instance().RmvTimeInterval(timer);
    }
}

bool AutoCheckerStatus::IsAlive() {
    return Ghost() != nullptr && BasicInfoFacade::CheckIsAlive(Ghost());
}

// A dead actor or a ban on items skips just this tick. The timer keeps running and the question
// comes up again a second later.
void AutoCheckerStatus::RecoveryCallBack(const std::string& /*name*/, float /*time*/) {
    if (IsAlive() &&
        !GhostExtension::IsForbiddenBehavior(Ghost(), FuncIdDefine::CP_Forbid_UseItem)) {
        Query("AutoCheckerRecovery");
    }
}

void AutoCheckerStatus::AutoEatEquipCallBack(const std::string& /*name*/, float /*time*/) {
    if (IsAlive() && AutoEatEquip() &&
        !CallOrThrow<LuaItemMediator::CheckBagCanAddItem>(kFreePlaces)) {
        LuaItemMediator::AutoEatEquipHandle();
    }
}

void AutoCheckerStatus::AutoSellLowItemCallBack(const std::string& /*name*/, float /*time*/) {
    if (IsAlive() && AutoSellLowItem()) Query("AutoSellLowItem");
}

// An id from neither list is ignored. For example, 40058 is found in the first list and gives type
// 1, while 40061 gives type 2. The two types cool down independently of each other.
void AutoCheckerStatus::SetMedicineTimeCountDown(int sid) {
    const auto isIn = [sid](const auto& list) { return std::ranges::count(list, sid) > 0; };
    if (!isIn(mHPItemList) && !isIn(mMpItemList)) return;
    const int type = static_cast<int>(isIn(mHPItemList) ? RecoveryType::Hp : RecoveryType::Mp);
    if (!GetItemCDStateByType(type)) return;

    // The full time is stored before the timer starts, so the type is blocked at once and not only
    // from the first tick. The type is appended to the timer's name, because the callback receives
    // nothing else that would identify it.
    const float seconds = coolDownSeconds_[type] = ItemLuaInfo(sid).iex_data.y;
    TimeMgr::Instance().AddTimeInterval(
        std::string(kCoolDownTimer) + std::to_string(type),
        TimerStruct::Countdown(
            seconds, TimeInterval::To<&AutoCheckerStatus::RefreshMedicineCountDown>(this)));
}

// Recovers the type from the name: "MedicineCD2" loses its ten-character prefix, and the remaining
// "2" is the key in the map.
void AutoCheckerStatus::RefreshMedicineCountDown(const std::string& name, float time) {
    const std::string_view number = std::string_view(name).substr(kCoolDownTimer.size());
    if (const auto type = engine::ParseInt(number)) coolDownSeconds_[*type] = time;
}

// The -1 for a type without an entry also passes the `<= 0` test of `GetItemCDStateByType`, so a
// first potion is not blocked.
float AutoCheckerStatus::GetItemCDTimeByType(int type) const {
    const auto found = coolDownSeconds_.find(type);
    return found != coolDownSeconds_.end() ? found->second : -1;
}

float AutoCheckerStatus::AutoUseHPRecovery() {
    return RatioSetting(SystemSettingEnum::AutoUseHPRecovery);
}

float AutoCheckerStatus::AutoUseMPRecovery() {
    return RatioSetting(SystemSettingEnum::AutoUseMPRecovery);
}

bool AutoCheckerStatus::AutoEatEquip() {
    return IsOnInAutoBattle(SystemSettingEnum::EnableAutoSwallow);
}

bool AutoCheckerStatus::AutoSellLowItem() {
    return IsOnInAutoBattle(SystemSettingEnum::EnableAutoSell);
}

}  // namespace game
