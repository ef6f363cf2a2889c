#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>

#include "actor/ILGhostComp.h"

namespace game {

/// On the local player: asks the scripts at fixed intervals to drink potions and, during the auto
/// battle, to make room in the bag. It also keeps the cool-downs of the potions.
class AutoCheckerStatus : public ILGhostComp {
public:
    enum class RecoveryType : std::int32_t { None = 0, Hp = 1, Mp = 2 };

    static constexpr std::array<int, 3> mHPItemList{40057, 40058, 40059};
    static constexpr std::array<int, 3> mMpItemList{40060, 40061, 40062};

    GhostCompType CompType() const override { return GhostCompType::AutoChecker; }
    void InitComp(int eid, game::Ghost* ghost) override;
    void DisComp() override;

    /// A cool-down that runs is not restarted.
    void SetMedicineTimeCountDown(int sid);
    /// Seconds left; -1 before the first potion of that kind.
    float GetItemCDTimeByType(int type) const;
    /// True when a potion of that kind may be used.
    bool GetItemCDStateByType(int type) const { return GetItemCDTimeByType(type) <= 0; }

    // The player's settings. The two ratios are for the scripts.
    static float AutoUseHPRecovery();
    static float AutoUseMPRecovery();
    static bool AutoEatEquip();
    static bool AutoSellLowItem();

private:
    bool IsAlive();
    void RecoveryCallBack(const std::string& name, float time);
    void AutoEatEquipCallBack(const std::string& name, float time);
    void AutoSellLowItemCallBack(const std::string& name, float time);
    void RefreshMedicineCountDown(const std::string& name, float time);

    std::map<int, float> coolDownSeconds_;  // by `RecoveryType`
};

}  // namespace game
