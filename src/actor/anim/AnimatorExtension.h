#pragma once

#include <string_view>

#include "engine/base/Delegate.h"

namespace engine {
class SceneObject;
}

namespace game {

class Ghost;

/// An actor's animation, whichever driver it has. Operations by name go to its `AnimatorHelper`,
/// those by hash to its `AnimComponent`; without that driver, or without an actor, they do nothing
/// and answer 0 or false. Scripts call them as methods of the actor.
class AnimatorExtension {
public:
    using StateCallback = engine::Delegate<void(bool playedThrough)>;

    // Either driver.
    static bool IsOnActionAttack(const Ghost* ghost, bool onlyConsiderBeforeLink);
    static float GetCurrentPlayClipLength(const Ghost* ghost);
    /// Returns the seconds until the action runs. Without a driver it runs at once.
    static float OnCurrentPlayClipCompelte(const Ghost* ghost, engine::Action onComp,
                                           bool forceInvoke);
    /// Plays the clip at once, in the place of any other.
    static void Interrupt(const Ghost* ghost, std::string_view clipName, float speed);

    // `AnimatorHelper`.
    static void PlayClip(const Ghost* ghost, std::string_view clipName, float speed,
                         bool ignoreUpdate = false);
    static void ForcePlayClip(const Ghost* ghost, std::string_view clipName, float speed);
    static void StopClip(const Ghost* ghost);
    static void ContinuePlayClip(const Ghost* ghost);
    static bool IsPlayingClip(const Ghost* ghost, std::string_view clipName,
                              bool onlyConsiderBeforeLink);
    static bool IsInTransition(const Ghost* ghost);
    static bool IsOnActionHit(const Ghost* ghost);
    static float GetCurrentPlayingClipNormalizedTime(const Ghost* ghost);
    /// -1 without an `AnimatorHelper`.
    static int GetCurrentPlayingClipNameHash(const Ghost* ghost);
    static float GetFloatAnimator(const Ghost* ghost, std::string_view key);
    static int GetIntegerAnimator(const Ghost* ghost, std::string_view key);
    static bool GetBoolAnimator(const Ghost* ghost, std::string_view key);
    static void SetFloatAnimator(const Ghost* ghost, std::string_view key, float val);
    static void SetIntegerAnimator(const Ghost* ghost, std::string_view key, int value);
    static void SetBoolAnimator(const Ghost* ghost, std::string_view key, bool value);

    // `AnimComponent`.
    static void PlayClip(const Ghost* ghost, int id);
    static bool GetBool(const Ghost* ghost, int id);
    static int GetInteger(const Ghost* ghost, int id);
    static void SetBool(const Ghost* ghost, int id, bool state);
    static void SetInteger(const Ghost* ghost, int id, int value);
    static void SetTrigger(const Ghost* ghost, int id);
    static void ResetTrigger(const Ghost* ghost, int id);
    static void SetAnimSpeed(const Ghost* ghost, float speed);
    static void ResetProcess(const Ghost* ghost);
    static void ResetAnimator(const Ghost* ghost, engine::SceneObject* model);
    static bool InAnimatorTransitioning(const Ghost* ghost);
    static void SetAnimStateChangeCallBack(const Ghost* ghost, StateCallback callBack);
    static void RmvAnimStateChangeCallBack(const Ghost* ghost, const StateCallback& callBack);
    static void PlayMixedAnim(const Ghost* ghost, int animId, engine::Action comp);
    static void SetMixedAnimState(const Ghost* ghost, bool state, int animId);
    static void SetGhostMoveAnim(const Ghost* ghost, bool state);
    static void SetGhostBattleAnim(const Ghost* ghost, bool state);
    static void SetGhostJumpAnim(const Ghost* ghost, bool state);
};

}  // namespace game
