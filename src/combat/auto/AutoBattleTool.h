#pragma once

#include <cstdint>
#include <optional>

#include "core/frame/Singleton.h"
#include "engine/base/Object.h"

namespace game {

class PlayerMoveControl;

/// What the auto battle does next, its return after manual input, and the repeated use of one
/// skill.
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

    /// Takes the step of that kind that is due; true when nothing holds it back.
    bool HandleAutoControl(AutoBattleOperateType type);
    /// True when the auto battle may leave the state that it is in. A running one first picks up.
    bool BeforeChange();
    /// Whether nothing keeps the auto battle from fighting: neither the player, nor a quest, nor
    /// drops.
    bool CanKillMonster() const { return NextDuty() == Duty::Fight; }

    void SetAutoUseSkill(int idx);
    void ReturnManualResetTime();
    void RemoveReturnManualTimer();
    /// True while the joystick steers.
    bool PlayerHand_Operation() const;

private:
    friend class Singleton<AutoBattleTool>;
    AutoBattleTool() = default;

    static constexpr int kNoTask = -1;

    enum class Duty { None, Quest, PickUp, Fight };

    Duty NextDuty() const;
    void Begin(Duty duty);

    bool CanAutoBattle();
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
