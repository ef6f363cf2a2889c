#pragma once

#include <string_view>

#include "actor/anim/PendingAction.h"
#include "engine/anim/StateMachine.h"

namespace game {

class Ghost;

/// Drives layer 0 of a state machine by clip names. Held by `std::shared_ptr`. Without a machine
/// nothing happens, and the answers are 0 and false. The "playing" state is the one being entered
/// during a transition, else the current one.
class AnimatorHelper {
public:
    explicit AnimatorHelper(engine::StateMachine* machine) : animator(machine) {}
    AnimatorHelper(Ghost* ghost, engine::StateMachine* machine);

    engine::Handle<Ghost> m_Ghost;
    engine::Handle<engine::StateMachine> animator;

    void ResetAnim(engine::StateMachine* machine) { animator = machine; }

    /// From its start. With `ignoreUpdate` the state shows only after the machine's next step.
    void ForcePlayClip(std::string_view clipName, float speed, bool ignoreUpdate);
    void PlayClip(std::string_view clipName, float speed, bool ignoreUpdate);
    void StopClip();
    void ContinuePlayClip();

    /// With the flag the playing state is tested, else the current one.
    bool IsPlayingClip(std::string_view clipName, bool onlyConsiderBeforeLink) const;
    bool IsInTransition() const;
    bool IsOnActionHit() const;
    bool IsOnActionAttack() const;
    float GetCurrentPlayingClipNormalizedTime() const;
    int GetCurrentPlayingClipNameHash() const;
    /// Seconds of the current state, also during a transition.
    float GetCurrentPlayClipLength() const;
    /// Runs the action after that length, in place of one that waits; returns the length.
    float OnCurrentPlayClipCompelte(engine::Action action, bool forceInvoke);
    void CancelClipCompletion() { completion_.Cancel(); }

    float GetFloat(std::string_view name) const;
    int GetInteger(std::string_view name) const;
    bool GetBool(std::string_view name) const;
    void SetFloat(std::string_view name, float value);
    void SetInteger(std::string_view name, int value);
    void SetBool(std::string_view name, bool value);

private:
    engine::StateRecord Playing() const;

    PendingAction completion_;
};

}  // namespace game
