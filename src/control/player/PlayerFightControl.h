#pragma once

#include <cstdint>
#include <string>

#include "actor/GhostEnums.h"
#include "engine/scene/SceneObject.h"

namespace game {

class PlayerMoveControl;

/// The local player's attack operations: the range test, the combo step, and the effects and
/// projectiles of skills. All but the range test do nothing while there is no player.
class PlayerFightControl {
public:
    static PlayerMoveControl* Control();

    /// 1 within the skill's reach, -1 beyond it, 0 without a target.
    static int IsInAttackRange(int skillID, engine::SceneObject* target);
    /// Moves a base attack on to its combo step, and finds the skill at the player's position on
    /// the bar.
    static void CheckSkillID();
    /// Follows a change of the player's action.
    static void playAction(GhostActionType type);

    /// The effect on the caster, and the camera shake, of the player's current skill.
    static void CreateAttackSrcEffect();
    /// On the attack target, or on the player without one.
    static void CreateAttackTgtEffect(int skillID);
    /// Launches a projectile after its effect's delay; the target effect follows when it arrives.
    /// `rand` is the link number of the cast. Without a target it flies to the end point.
    static void CreateFlyingObj(const std::string& flyingObjName, int skillID, std::int16_t rand,
                                engine::Vector3 endPos, int targetEid);
};

}  // namespace game
