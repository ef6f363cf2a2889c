#pragma once

#include <memory>
#include <string_view>

#include "combat/skills/SkillControl.h"
#include "render/effects/ParamPool.h"

namespace game {

class CombatSystem;

/// A cast as its manager sees it.
class ISkillEvent {
public:
    virtual ~ISkillEvent() = default;

    virtual void InitSkill(Ghost* owner, int sid) = 0;
    virtual void OnUpdate() = 0;
    virtual void Dispose() = 0;

    bool InUse = false;
    int ImpId = 0;
};

/// The numbers by which the query "GetSkillUseFunc" names the steps of a cast.
enum class CastStepIndex {
    ClearFollowPath = 0,
    SetLookAtTarget = 1,
    SetAttackLinkerInfo = 2,
    PlayAnim = 3,
    SetSkillCanMove = 4,
    SkillEffect = 5,
    FlyingObjEffect = 6,
    SkillWithCamera = 7,
    SendAttackMessage = 8,
    SkillMotionBlur = 9,
};

/// One cast of the local player. It runs all its steps at once, in the order that the scripts give
/// for the skill, and lasts until the animation has passed the moment at which the next attack may
/// follow.
class SkillImp : public ISkillEvent {
public:
    using UseSkillType = SkillControl::UseSkillType;

    SkillImp(int id, UseSkillType type) : CurSkillType(type) { ImpId = id; }
    /// A new cast object with a fresh id; null for the kind `Null`.
    static std::unique_ptr<SkillImp> GetImp(UseSkillType type);

    /// Plays the skill's clip on any actor with an `AnimComponent`.
    static void PlayGhostSkillAnim(Ghost* owner, int sid);

    void InitSkill(Ghost* owner, int sid) override;
    void OnUpdate() override;
    void Dispose() override;

    engine::Handle<Ghost> Owner;
    int SkillSid = 0;
    const UseSkillType CurSkillType;

private:
    void ShowSkillUse();
    void CalcTargetPos();
    void RunStep(CastStepIndex step);

    void ClearFollowPath();
    void SetAttackLinkerInfo();
    void PlayAnim();
    void SkillEffect();
    void FlyingObjEffect();
    void SkillWithCamera();
    void SendAttackMessage();
    void SkillMotionBlur();
    /// Plays a second clip beside the model, for the sake of its events.
    void FakeTimeLine(std::string_view anim);

    CombatSystem* Combat() const;

    engine::Vector3 attackTargetPos_{0};
    int attackTargetEid_ = 0;  // none when nobody was in range
};

// One class for each kind of cast. They differ only in the pool that they return to.
class SkillImpNeedTarget final : public SkillImp {
    using SkillImp::SkillImp;
};
class SkillImpNeedPosition final : public SkillImp {
    using SkillImp::SkillImp;
};
class SkillImpNoNeed final : public SkillImp {
    using SkillImp::SkillImp;
};

}  // namespace game
