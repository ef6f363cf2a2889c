#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/SceneObject.h"

namespace game {

class Ghost;
class PlayerMoveControl;

/// Operations on the registered local player: mount requests, targets, skill requests, camera
/// shakes and transformations. What needs the player does nothing while there is none.
class PlayerControlUtils {
public:
    /// From the moment the player has its components until it is destroyed.
    static inline engine::Handle<PlayerMoveControl> Control;

    static void Resgiter(PlayerMoveControl* control);
    static void Dispose();
    static float MoveSpeed();

    // The ride begins and ends with the server's answer.
    static void SendOnHorseReq();
    static void SendOffHorseReq();

    /// Chooses the attack target. An NPC is clicked instead.
    static void setTarget(engine::SceneObject* t);
    static void SetTargetState(engine::SceneObject* t, bool state);
    /// For an actor that goes while its object stays, and may soon be another's.
    static void ForgetTarget(const engine::SceneObject& gone);
    /// Chooses whom the target frame shows.
    static void setShowTarget(engine::SceneObject* t);
    /// Drops the shown target when it is too far away or can be no target any more.
    static void UpdateTarget();
    /// Places the ring under the attack target.
    static void UpdateAttackTargetIndicator();

    /// Requests the player's current skill.
    static void SendAttackMessage();
    /// Requests a skill, aimed at the target when that is in reach and else at `missedAim`. False
    /// when the skill needs a target and has none; nothing is sent then.
    static bool SendSkillRequest(Ghost& caster, int skillId, engine::Vector3 missedAim);

    /// `param` lists shakes as "name#milliseconds of delay", separated by commas.
    static void Shake(const std::string& param, float speed);
    /// Switches the camera's radial blur on after `delay` seconds, and off `time` seconds later.
    static void CameraMotionEffect(float delay, float time);
    /// The radial blur, from now on.
    static void ShowMotionBlur(float seconds);

    /// Changes into the model at `path` below "ResFile/", or back for an empty path, once the
    /// running attack has ended. Without `isTransform` there are no effects.
    static void ChangePlayerModel(const std::string& path, bool isTransform);
    /// Ends a transformation whose buff is gone.
    static void OnPlayerRevive();

    /// The point `distance` ahead of the transform at its height, `angleOffset` degrees clockwise.
    static engine::Vector3 Beyond(const engine::Transform& transform, float distance,
                                  float angleOffset);
    static float determinant(float a, float b, float c, float d) { return a * c - b * d; }
};

}  // namespace game
