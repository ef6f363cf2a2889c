#pragma once

#include <cstdint>
#include <optional>

namespace game {

class CombatSystem;
class Ghost;

/// The entry to `CombatSystem`. Without the component or its actor nothing happens, and the result
/// is 0, false or, for an id, -1.
class CombatFacade {
public:
    static std::int16_t GetAttackLinkNumber(CombatSystem* combat);
    /// Advances the link number.
    static void SetAttackLinkNumber(CombatSystem* combat);
    static float GetProtectTime(CombatSystem* combat);
    static void SetProtectTime(CombatSystem* combat, float time);
    static void LookAtTarget(CombatSystem* combat);

    /// The skill's reach against the actor's target, in world units.
    static float GetSkillDistance(CombatSystem* contol, int skillid);
    static bool IsAttackRange(CombatSystem* combat, int skillid);
    /// Ignored for a dead actor; a skill is also ignored while the player steers by hand.
    static void SetPreUseSkill(CombatSystem* combat, std::optional<int> skill);
    static int GetPreUseSkill(CombatSystem* combat);
    static void ClearAttackState(CombatSystem* combat);

    /// Notes a skill as requested; the negated id notes it as answered.
    static void SetSendUseSkillSid(Ghost* ghost, std::optional<int> skill);
    /// Whether any requested skill is unanswered.
    static bool SkillSendChecker(Ghost* ghost);
    static void ClearUseSkillSid(Ghost* ghost);

    /// False between players whose levels are 200 or more apart, unless the scene forces fights.
    static bool CheckLevelCanAttack(Ghost* ghost, Ghost* target);
    /// Between players: -1 when the attacker is under novice protection, 1 when the target is.
    static int CheckHasRookie(Ghost* ghost, Ghost* target);

    /// Ties the leash of auto battle to where the actor stands; an id below 1 unties it.
    static void SetSeekerTargetInfo(Ghost* ghost, int eid);
    static int GetSeekerTargetInfo(Ghost* ghost);
};

}  // namespace game
