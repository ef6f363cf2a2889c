#include "actor/anim/AnimatorHelper.h"

#include "actor/Ghost.h"

namespace game {

using engine::StateMachine;

AnimatorHelper::AnimatorHelper(Ghost* ghost, StateMachine* machine)
    : m_Ghost(ghost), animator(machine) {}

void AnimatorHelper::ForcePlayClip(std::string_view clipName, float speed, bool ignoreUpdate) {
    if (!animator || clipName.empty()) return;
    animator->Play(clipName, /*layer=*/0);
    animator->speed = speed;
    if (!ignoreUpdate) animator->Advance(0);
}

void AnimatorHelper::PlayClip(std::string_view clipName, float speed, bool ignoreUpdate) {
    ForcePlayClip(clipName, speed, ignoreUpdate);
}

void AnimatorHelper::StopClip() {
    if (animator) animator->speed = 0;
}

void AnimatorHelper::ContinuePlayClip() {
    if (animator) animator->speed = 1;
}

bool AnimatorHelper::IsPlayingClip(std::string_view clipName, bool onlyConsiderBeforeLink) const {
    return animator && (onlyConsiderBeforeLink ? Playing() : animator->Current()).IsNamed(clipName);
}

bool AnimatorHelper::IsInTransition() const { return animator && animator->IsInTransition(); }

bool AnimatorHelper::IsOnActionHit() const { return IsPlayingClip("hit01", true); }

bool AnimatorHelper::IsOnActionAttack() const {
    return animator && m_Ghost && m_Ghost->CheckCombatState(CombatState::Attacking);
}

float AnimatorHelper::GetCurrentPlayingClipNormalizedTime() const {
    return Playing().normalizedTime;
}

int AnimatorHelper::GetCurrentPlayingClipNameHash() const { return Playing().nameHash; }

float AnimatorHelper::GetCurrentPlayClipLength() const {
    return animator ? animator->Current().length : 0;
}

float AnimatorHelper::OnCurrentPlayClipCompelte(engine::Action action, bool forceInvoke) {
    if (!animator || !action) return 0;
    return completion_.AfterClip(GetCurrentPlayClipLength(), std::move(action), forceInvoke);
}

float AnimatorHelper::GetFloat(std::string_view name) const {
    return animator ? animator->GetFloat(StateMachine::Hash(name)) : 0;
}

int AnimatorHelper::GetInteger(std::string_view name) const {
    return animator ? animator->GetInt(StateMachine::Hash(name)) : 0;
}

bool AnimatorHelper::GetBool(std::string_view name) const {
    return animator && animator->GetBool(StateMachine::Hash(name));
}

void AnimatorHelper::SetFloat(std::string_view name, float value) {
    if (animator) animator->SetFloat(StateMachine::Hash(name), value);
}

void AnimatorHelper::SetInteger(std::string_view name, int value) {
    if (animator) animator->SetInt(StateMachine::Hash(name), value);
}

void AnimatorHelper::SetBool(std::string_view name, bool value) {
    if (animator) animator->SetBool(StateMachine::Hash(name), value);
}

engine::StateRecord AnimatorHelper::Playing() const {
    if (!animator) return {};
    return animator->IsInTransition() ? animator->Next() : animator->Current();
}

}  // namespace game
