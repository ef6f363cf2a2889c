#include "actor/anim/AnimComponent.h"

#include "actor/Ghost.h"
#include "actor/anim/AnimatorDefine.h"
#include "actor/anim/KinemoFacade.h"
#include "control/movement/MovementFacade.h"

namespace game {

using engine::StateMachine;

void AnimComponent::InitComp(int eid, game::Ghost* ghost) {
    ILGhostComp::InitComp(eid, ghost);
    ghost->m_animComponent = this;
    ResetAnimator(ghost->GetGhostModel());
}

void AnimComponent::DisComp() {
    DelMixedTaskEvent();
    machine_ = nullptr;
}

StateMachine* AnimComponent::AnimComp() {
    if (!machine_ && Ghost() != nullptr) {
        if (const auto* model = Ghost()->GetGhostModel()) machine_ = model->Get<StateMachine>();
    }
    return machine_.get();
}

void AnimComponent::ResetAnimator(engine::SceneObject* model) {
    SetAnimator(model != nullptr ? model->Get<StateMachine>() : nullptr);
    InitializeState();
}

void AnimComponent::SetAnimator(StateMachine* machine) {
    machine_ = machine;
    if (machine == nullptr) Ghost()->RemoveComp<AnimComponent>();
}

void AnimComponent::InitializeState() {
    for (const auto state : {CombatState::Attacking, CombatState::Start, CombatState::Linked}) {
        Ghost()->SetCombatState(state, false);
    }
    SetGhostMoveAnim(MovementFacade::CurInMoving(Ghost()));
}

// ---- sampling ----

void AnimComponent::OnUpdate() {
    const StateMachine* machine = AnimComp();
    if (machine == nullptr) return;
    game::Ghost& ghost = *Ghost();
    m_CurrentStateInfo = machine->Current();
    m_NextStateInfo = machine->Next();
    IsAnimatorTransitioning = machine->IsInTransition();

    ghost.SetGhostState(
        GhostStateType::BlockingInPut,
        IsAnimatorTransitioning && (machine->GetInt(AnimatorDefine::Int_Skill) > 0 ||
                                    machine->GetInt(AnimatorDefine::Int_Attack) > 0));
    SetAnimPlayComp(!(m_CurrentStateInfo.normalizedTime < 1));
    if (ghost.CheckCombatState(CombatState::Attacking)) EndFinishedAttack(ghost, *machine);
}

void AnimComponent::SetAnimPlayComp(bool playedThrough) {
    if (std::exchange(playedThrough_, playedThrough) == playedThrough) return;
    OnAnimStateChangedCallBack(playedThrough);
}

void AnimComponent::EndFinishedAttack(game::Ghost& ghost, const StateMachine& machine) const {
    const engine::StateRecord& playing =
        IsAnimatorTransitioning ? m_NextStateInfo : m_CurrentStateInfo;
    const bool hasPlayed =
        machine.GetBool(AnimatorDefine::Bool_Battle) && playing.normalizedTime >= 1;
    const bool hasNoClip = machine.GetInt(AnimatorDefine::Int_Attack) == 0 &&
                           machine.GetInt(AnimatorDefine::Int_Skill) == 0;
    if (ghost.CheckCombatState(CombatState::Linked) || hasPlayed || hasNoClip) {
        ghost.SetCombatState(CombatState::Attacking, false);
    }
}

bool AnimComponent::IsOnActionAttack(bool checkLinked) const {
    const game::Ghost* ghost = Ghost();
    if (ghost == nullptr || !ghost->CheckCombatState(CombatState::Attacking)) return false;
    return IsAnimatorTransitioning || !checkLinked || !ghost->CheckCombatState(CombatState::Linked);
}

float AnimComponent::GetCurrentAnimClipLength() {
    const StateMachine* machine = AnimComp();
    if (machine == nullptr) return 0;
    return (machine->IsInTransition() ? machine->Next() : machine->Current()).length;
}

float AnimComponent::OnCurrentPlayClipCompelte(engine::Action onComp, bool forceInvoke) {
    if (AnimComp() == nullptr || !onComp) return 0;
    return completion_.AfterClip(GetCurrentAnimClipLength(), std::move(onComp), forceInvoke);
}

// ---- parameters ----

void AnimComponent::PlayMixedAnim(int animId, engine::Action onComp) {
    SetMixedAnimState(true, animId);
    // The machine has not seen the trigger yet: this is the length of the state that it leaves.
    mixedEnd_.Start(
        GetCurrentAnimClipLength(),
        engine::Action::Closure([self = engine::Handle(this), onComp = std::move(onComp)] {
            if (self) self->SetMixedAnimState(false, 0);
            onComp();
        }));
}

void AnimComponent::Flinch() {
    StateMachine* machine = AnimComp();
    if (machine == nullptr || machine->IsInTransition() || !machine->Current().IsNamed("idle"))
        return;
    machine->Play("hit01", /*layer=*/0);
}

void AnimComponent::SetMixedAnimState(bool state, int animId) {
    KinemoFacade::SetAnimBool(AnimComp(), AnimatorDefine::Bool_Mixed, state);
    if (state) KinemoFacade::SetAnimTrigger(AnimComp(), animId);
}

void AnimComponent::SetGhostMoveAnim(bool state) {
    KinemoFacade::SetAnimBool(AnimComp(), AnimatorDefine::Bool_Move, state);
    KinemoFacade::SetAnimTrigger(
        AnimComp(), state ? AnimatorDefine::Trigger_Run : AnimatorDefine::Trigger_Idle);
    if (state) Ghost()->SetCombatState(CombatState::Attacking, false);
}

void AnimComponent::SetGhostBattleAnim(bool state) {
    KinemoFacade::SetAnimBool(AnimComp(), AnimatorDefine::Bool_Battle, state);
    if (state) return;
    Ghost()->SetCombatState(CombatState::Linked, true);
    StateMachine* machine = AnimComp();
    if (machine == nullptr) return;
    machine->SetInt(AnimatorDefine::Int_Attack, 0);
    machine->SetInt(AnimatorDefine::Int_Skill, 0);
    machine->speed = 1;
}

void AnimComponent::SetGhostJumpAnim(bool state) {
    KinemoFacade::SetAnimBool(AnimComp(), AnimatorDefine::Bool_Jump, state);
    KinemoFacade::ResetProcess(AnimComp());
}

}  // namespace game
