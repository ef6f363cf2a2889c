#pragma once

#include <string>

#include "actor/ILGhostComp.h"
#include "actor/anim/PendingAction.h"
#include "engine/anim/StateMachine.h"

namespace game {

/// Drives an actor's state machine by the parameters of `AnimatorDefine`, and samples it every
/// frame to tell when input is blocked, when a state has played through and when an attack is over.
/// While it lives it is the actor's `m_animComponent`.
class AnimComponent : public ILGhostComp {
public:
    GhostCompType CompType() const override { return GhostCompType::Animation; }
    std::string Text() const override { return "AnimComponent"; }
    void InitComp(int eid, game::Ghost* ghost) override;
    void DisComp() override;
    void OnUpdate() override;

    /// Hears each change of `AnimPlayComp`.
    engine::Multicast<void(bool)> OnAnimStateChangedCallBack;
    // Layer 0 as it stood at this frame's update.
    engine::StateRecord m_CurrentStateInfo;
    engine::StateRecord m_NextStateInfo;
    bool IsAnimatorTransitioning = false;

    /// The machine; when it is gone, the one of the actor's present model. May be null.
    engine::StateMachine* AnimComp();
    /// Whether the current state has played once.
    bool AnimPlayComp() const { return playedThrough_; }
    void SetAnimPlayComp(bool playedThrough);

    /// Without a machine these two remove the component from its actor.
    void ResetAnimator(engine::SceneObject* model);
    void SetAnimator(engine::StateMachine* machine);
    void InitializeState();

    /// A one-off action on top of standing and running; `animId` is its trigger.
    void PlayMixedAnim(int animId, engine::Action onComp);
    void SetMixedAnimState(bool state, int animId);
    /// Shows a blow while the figure just stands there. Whatever it does next goes before.
    void Flinch();
    void DelMixedTaskEvent() { mixedEnd_.Cancel(); }
    void SetGhostMoveAnim(bool state);
    void SetGhostBattleAnim(bool state);
    void SetGhostJumpAnim(bool state);

    /// With `checkLinked`, an attack that has reached its link point counts as over.
    bool IsOnActionAttack(bool checkLinked) const;
    /// Seconds of the state being entered, else of the current one.
    float GetCurrentAnimClipLength();
    /// Runs the action after that length, in place of one that waits; returns the length.
    float OnCurrentPlayClipCompelte(engine::Action onComp, bool forceInvoke);

private:
    void EndFinishedAttack(game::Ghost& ghost, const engine::StateMachine& machine) const;

    engine::Handle<engine::StateMachine> machine_;
    bool playedThrough_ = false;
    PendingAction mixedEnd_;
    PendingAction completion_;
};

}  // namespace game
