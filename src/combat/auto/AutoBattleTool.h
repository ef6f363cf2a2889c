#pragma once

#include <cstdint>
#include <optional>

#include "core/frame/Singleton.h"
#include "engine/base/Object.h"

namespace game {

class PlayerMoveControl;

/// The check lists of the auto battle, its return after manual input, and the repeated use of one
/// skill. A list stops at its first check that fails; the checks act by their side effects.
class AutoBattleTool : public Singleton<AutoBattleTool> {
public:
    enum class AutoBattleOperateType : std::int32_t {
        OnAutoBattle = 1,
        BeforeCancel = 2,
        BeforeEnter = 3,
        NemesisHandle = 4,
        InManual = 5
    };

    static constexpr float WaitReturnTime = 1.0f;
    static constexpr float AutoUseSkillWaitTime = 0.1f;

    void Init(PlayerMoveControl* pmc);
    void Dispose();

    /// Runs a check list; true when it passes.
    bool HandleAutoControl(AutoBattleOperateType type);
    /// True when the auto battle may leave the state that it is in.
    bool BeforeChange();

    void SetAutoUseSkill(int idx);
    void ReturnManualResetTime();
    void RemoveReturnManualTimer();
    /// True while the joystick steers.
    bool PlayerHand_Operation() const;

private:
    friend class Singleton<AutoBattleTool>;
    AutoBattleTool() = default;

    static constexpr int kNoTask = -1;

    bool CanAutoBattle();
    /// False while the joystick steers, and while the player talks or picks a plant.
    bool IsPauseControl() const;
    bool IsFetchMode();
    bool CanKillMonster();
    bool CheckFetchItem();
    bool CheckNemesisStateHandle() const;
    bool CheckNemesisHandle();

    void AutoBattleReturn(int dpIdx);
    void OnSkillAutoUse();
    void RepeatSkill(int dpIdx);

    engine::Handle<PlayerMoveControl> player_;
    std::optional<int> skillPosition_;
    // Slots of `DelayedTaskMgr`.
    int returnTask_ = kNoTask;
    int repeatTask_ = kNoTask;
};

}  // namespace game
