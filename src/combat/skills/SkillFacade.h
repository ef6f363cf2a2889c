#pragma once

#include "combat/skills/SkillControl.h"

namespace game {

/// The entry to skill casts for the player's control, the actors and the scripts. Without an actor
/// nothing happens, and the result is false or 0.
class SkillFacade {
public:
    static void UseSkill(Ghost* ghost, int skill_id);
    static bool CheckSkillCanUse(Ghost* ghost, int sid, bool isForca);
    static SkillControl::UseSkillType GetSkillUseTypeBySid(SkillControl* control, int skillid);
    /// The speed of the actor's skill clips; 1 is as they were made.
    static float GetAttackSpeed(Ghost* ghost, int skillid = 0);

    // These reach `PlayerActionTrigger::Of` the actor.
    static void SetTriggerInfo(Ghost* ghost, int skillID);
    static void ResetOnlinkFlag(Ghost* ghost);
    static void OnLink(Ghost* ghost);

    static void OnDispose(SkillImp* imp);
};

}  // namespace game
