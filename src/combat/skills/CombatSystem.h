#pragma once

#include <cstdint>
#include <optional>
#include <set>

#include "actor/GhostComp.h"
#include "engine/base/Math.h"

namespace game {

class PlayerMoveControl;

/// A part of the local player that is set up and torn down with it.
class Components {
public:
    virtual ~Components() = default;
    virtual void Init(PlayerMoveControl* owner) = 0;
    virtual void Dispose() = 0;
};

/// The local player's combat state between casts. While a skill waits for its target to be in
/// range, it walks the player there and then casts it. In auto battle a leash pulls the player back
/// to where the fight began.
class CombatSystem : public GhostComp {
public:
    static constexpr float autoFixPathDeltaTime = 0.5f;  // seconds between re-aimings of a chase
    static constexpr float autoFixPathDistance = 3;      // nearer than this it is not re-aimed

    GhostCompType CompType() const override { return GhostCompType::CombatSys; }
    void InitComp(int eid, game::Ghost* ghost) override;
    void DisComp() override;
    void OnUpdate() override;
    virtual void ClearAttackState();

    bool IsAttackRange(int sid);
    /// Whether the server's behaviour bans allow the skill at that position of the bar.
    bool CheckBehaviorForbid(int skillPos) const;
    static bool IsAllowed(game::Ghost* ghost, int skillPos);
    /// Advances the counter, from 32766 to 0. `attackLinkNumber` stays as it is.
    std::int16_t CreateAttackLinkNumber();

    // The skills that were requested and not answered yet.
    /// A negative id removes that skill.
    void SetSendUseSkillSid(std::optional<int> sid);
    /// For an id below 1: whether there is any.
    bool SkillSendChecker(int sid) const;
    void ClearUseSkillSid() { unanswered_.clear(); }

    void Update_SkillProtectTime();
    void Update_CheckSkillDistance();
    /// True when the leash has taken over the movement in this frame.
    bool CheckNeedSeekerTarget();
    void FixFollowPath(int dataPacketIdx);
    void ClearFixPathInfo();
    void InitSeekerInfo();
    /// Ties the leash to where the actor stands; an id below 1 unties it.
    void SetSeekerTarget(int eid);
    int SeekerTarget() const { return leash_ ? leash_->targetEid : -1; }
    /// Auto battle was switched on or off.
    void OnBattleStateChanged(bool state);

    // Kept for the scripts.
    int m_CombatState = 0;
    int combineCountRemain = 0;

    /// Ties the request of the current cast to its hit moments and its damage.
    std::int16_t attackLinkNumber = 0;
    float skillProtectTime = 0;  // seconds left
    /// The pre-use skill: it is cast as soon as the target is in range. It ends when that dies or
    /// the actor takes another one.
    std::optional<int> curUseSkill() const;
    void SetCurUseSkill(std::optional<int> sid);

private:
    struct WaitingSkill {
        int sid;
        engine::Handle<game::Ghost> target;
        bool isUnderWay = false;  // the actor has set out towards the target
    };
    struct Leash {
        int targetEid;
        engine::Vector3 start;
        bool isPullingBack = false;
    };

    std::optional<WaitingSkill> waiting_;
    std::set<int> unanswered_;
    int fixPathTask_ = -1;  // slot of `DelayedTaskMgr`
    std::optional<float> leashRadius_;
    std::optional<Leash> leash_;
    std::int16_t linkCounter_ = 0;
};

}  // namespace game
