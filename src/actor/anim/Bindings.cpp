#include "actor/anim/Bindings.h"

#include "actor/Ghost.h"
#include "actor/anim/AnimComponent.h"
#include "actor/anim/AnimatorDefine.h"
#include "actor/anim/AnimatorExtension.h"
#include "actor/anim/AnimatorHelper.h"
#include "actor/anim/KinemoFacade.h"
#include "actor/anim/WaitToPlayModelAnim.h"
#include "actor/anim/WingActionFreq.h"
#include "engine/lua/Describe.h"

namespace game {
namespace {

using engine::Describe;

/// Both as a function of the class and as a method of every actor.
template <auto Operation, class... Trailing>
void DescribeExtension(const char* name, Trailing... trailing) {
    Describe<AnimatorExtension>("AnimatorExtension").Static<Operation>(name, trailing...);
    Describe<Ghost>("Ghost").Method<Operation>(name, trailing...);
}

void DescribeAnimatorExtension() {
    using ByName = void (*)(const Ghost*, std::string_view, float, bool);
    using ByHash = void (*)(const Ghost*, int);
    DescribeExtension<static_cast<ByName>(&AnimatorExtension::PlayClip)>("PlayClip", false);
    DescribeExtension<static_cast<ByHash>(&AnimatorExtension::PlayClip)>("PlayClip");
    DescribeExtension<&AnimatorExtension::IsOnActionAttack>("IsOnActionAttack");
    DescribeExtension<&AnimatorExtension::GetCurrentPlayClipLength>("GetCurrentPlayClipLength");
    DescribeExtension<&AnimatorExtension::OnCurrentPlayClipCompelte>("OnCurrentPlayClipCompelte");
    DescribeExtension<&AnimatorExtension::ForcePlayClip>("ForcePlayClip");
    DescribeExtension<&AnimatorExtension::StopClip>("StopClip");
    DescribeExtension<&AnimatorExtension::ContinuePlayClip>("ContinuePlayClip");
    DescribeExtension<&AnimatorExtension::IsPlayingClip>("IsPlayingClip");
    DescribeExtension<&AnimatorExtension::IsInTransition>("IsInTransition");
    DescribeExtension<&AnimatorExtension::IsOnActionHit>("IsOnActionHit");
    DescribeExtension<&AnimatorExtension::GetCurrentPlayingClipNormalizedTime>(
        "GetCurrentPlayingClipNormalizedTime");
    DescribeExtension<&AnimatorExtension::GetCurrentPlayingClipNameHash>(
        "GetCurrentPlayingClipNameHash");
    DescribeExtension<&AnimatorExtension::GetFloatAnimator>("GetFloatAnimator");
    DescribeExtension<&AnimatorExtension::GetIntegerAnimator>("GetIntegerAnimator");
    DescribeExtension<&AnimatorExtension::GetBoolAnimator>("GetBoolAnimator");
    DescribeExtension<&AnimatorExtension::SetFloatAnimator>("SetFloatAnimator");
    DescribeExtension<&AnimatorExtension::SetIntegerAnimator>("SetIntegerAnimator");
    DescribeExtension<&AnimatorExtension::SetBoolAnimator>("SetBoolAnimator");
    DescribeExtension<&AnimatorExtension::GetBool>("GetBool");
    DescribeExtension<&AnimatorExtension::GetInteger>("GetInteger");
    DescribeExtension<&AnimatorExtension::SetBool>("SetBool");
    DescribeExtension<&AnimatorExtension::SetInteger>("SetInteger");
    DescribeExtension<&AnimatorExtension::SetTrigger>("SetTrigger");
    DescribeExtension<&AnimatorExtension::ResetTrigger>("ResetTrigger");
    DescribeExtension<&AnimatorExtension::SetAnimSpeed>("SetAnimSpeed");
    DescribeExtension<&AnimatorExtension::ResetProcess>("ResetProcess");
    DescribeExtension<&AnimatorExtension::ResetAnimator>("ResetAnimator");
    DescribeExtension<&AnimatorExtension::InAnimatorTransitioning>("InAnimatorTransitioning");
    DescribeExtension<&AnimatorExtension::SetAnimStateChangeCallBack>("SetAnimStateChangeCallBack");
    DescribeExtension<&AnimatorExtension::RmvAnimStateChangeCallBack>("RmvAnimStateChangeCallBack");
    DescribeExtension<&AnimatorExtension::PlayMixedAnim>("PlayMixedAnim");
    DescribeExtension<&AnimatorExtension::SetMixedAnimState>("SetMixedAnimState");
    DescribeExtension<&AnimatorExtension::SetGhostMoveAnim>("SetGhostMoveAnim");
    DescribeExtension<&AnimatorExtension::SetGhostBattleAnim>("SetGhostBattleAnim");
    DescribeExtension<&AnimatorExtension::SetGhostJumpAnim>("SetGhostJumpAnim");
}

}  // namespace

void DescribeActorAnim() {
    Describe<AnimatorDefine>("AnimatorDefine")
        .StaticProperty<&AnimatorDefine::String_Attack>("String_Attack")
        .StaticProperty<&AnimatorDefine::String_Skill>("String_Skill")
        .StaticProperty<&AnimatorDefine::String_Jumpend>("String_Jumpend")
        .StaticProperty<&AnimatorDefine::Bool_Move>("Bool_Move")
        .StaticProperty<&AnimatorDefine::Bool_Jump>("Bool_Jump")
        .StaticProperty<&AnimatorDefine::Bool_Battle>("Bool_Battle")
        .StaticProperty<&AnimatorDefine::Bool_Ride>("Bool_Ride")
        .StaticProperty<&AnimatorDefine::Bool_Die>("Bool_Die")
        .StaticProperty<&AnimatorDefine::Bool_Mixed>("Bool_Mixed")
        .StaticProperty<&AnimatorDefine::Trigger_Idle>("Trigger_Idle")
        .StaticProperty<&AnimatorDefine::Trigger_Run>("Trigger_Run")
        .StaticProperty<&AnimatorDefine::Trigger_RideJump>("Trigger_RideJump")
        .StaticProperty<&AnimatorDefine::Int_Skill>("Int_Skill")
        .StaticProperty<&AnimatorDefine::Int_Attack>("Int_Attack")
        .StaticProperty<&AnimatorDefine::Int_RideIdle>("Int_RideIdle")
        .StaticProperty<&AnimatorDefine::Int_RideRun>("Int_RideRun")
        .StaticProperty<&AnimatorDefine::Int_RideJump>("Int_RideJump")
        .StaticProperty<&AnimatorDefine::Trigger_Collect>("Trigger_Collect");
    Describe<AnimatorHelper>("AnimatorHelper")
        .Constructor<engine::StateMachine*>()
        .Constructor<Ghost*, engine::StateMachine*>()
        .Property<&AnimatorHelper::animator>("animator")
        .Method<&AnimatorHelper::ResetAnim>("ResetAnim")
        .Method<&AnimatorHelper::ForcePlayClip>("ForcePlayClip")
        .Method<&AnimatorHelper::PlayClip>("PlayClip")
        .Method<&AnimatorHelper::StopClip>("StopClip")
        .Method<&AnimatorHelper::ContinuePlayClip>("ContinuePlayClip")
        .Method<&AnimatorHelper::IsPlayingClip>("IsPlayingClip")
        .Method<&AnimatorHelper::IsInTransition>("IsInTransition")
        .Method<&AnimatorHelper::IsOnActionHit>("IsOnActionHit")
        .Method<&AnimatorHelper::IsOnActionAttack>("IsOnActionAttack")
        .Method<&AnimatorHelper::GetCurrentPlayingClipNormalizedTime>(
            "GetCurrentPlayingClipNormalizedTime")
        .Method<&AnimatorHelper::GetCurrentPlayingClipNameHash>("GetCurrentPlayingClipNameHash")
        .Method<&AnimatorHelper::GetCurrentPlayClipLength>("GetCurrentPlayClipLength")
        .Method<&AnimatorHelper::OnCurrentPlayClipCompelte>("OnCurrentPlayClipCompelte")
        .Method<&AnimatorHelper::GetFloat>("GetFloat")
        .Method<&AnimatorHelper::GetInteger>("GetInteger")
        .Method<&AnimatorHelper::GetBool>("GetBool")
        .Method<&AnimatorHelper::SetFloat>("SetFloat")
        .Method<&AnimatorHelper::SetInteger>("SetInteger")
        .Method<&AnimatorHelper::SetBool>("SetBool");
    Describe<AnimComponent>("AnimComponent")
        .Extends<ILGhostComp>()
        .Property<&AnimComponent::AnimComp>("AnimComp")
        .Property<&AnimComponent::IsAnimatorTransitioning>("IsAnimatorTransitioning")
        .Property<&AnimComponent::AnimPlayComp, &AnimComponent::SetAnimPlayComp>("AnimPlayComp")
        .Method<&AnimComponent::ResetAnimator>("ResetAnimator")
        .Method<&AnimComponent::SetAnimator>("SetAnimator")
        .Method<&AnimComponent::InitializeState>("InitializeState")
        .Method<&AnimComponent::PlayMixedAnim>("PlayMixedAnim")
        .Method<&AnimComponent::SetMixedAnimState>("SetMixedAnimState")
        .Method<&AnimComponent::DelMixedTaskEvent>("DelMixedTaskEvent")
        .Method<&AnimComponent::SetGhostMoveAnim>("SetGhostMoveAnim")
        .Method<&AnimComponent::SetGhostBattleAnim>("SetGhostBattleAnim")
        .Method<&AnimComponent::SetGhostJumpAnim>("SetGhostJumpAnim")
        .Method<&AnimComponent::IsOnActionAttack>("IsOnActionAttack")
        .Method<&AnimComponent::GetCurrentAnimClipLength>("GetCurrentAnimClipLength")
        .Method<&AnimComponent::OnCurrentPlayClipCompelte>("OnCurrentPlayClipCompelte");
    Describe<KinemoFacade>("KinemoFacade")
        .Static<&KinemoFacade::StringToHash>("StringToHash")
        .Static<&KinemoFacade::PlayMixedAnimByKinemo>("PlayMixedAnimByKinemo")
        .Static<&KinemoFacade::SetAnimBool>("SetAnimBool")
        .Static<&KinemoFacade::SetAnimInteger>("SetAnimInteger")
        .Static<&KinemoFacade::SetAnimTrigger>("SetAnimTrigger")
        .Static<&KinemoFacade::PlayClip>("PlayClip")
        .Static<&KinemoFacade::ResetProcess>("ResetProcess");
    Describe<WaitToPlayModelAnim>("WaitToPlayModelAnim")
        .Method<static_cast<void (WaitToPlayModelAnim::*)(const std::string&)>(
            &WaitToPlayModelAnim::PlayAnim)>("PlayAnim")
        .Method<static_cast<void (WaitToPlayModelAnim::*)(
            const std::string&, const std::string&, float, bool)>(&WaitToPlayModelAnim::PlayAnim)>(
            "PlayAnim")
        .Method<&WaitToPlayModelAnim::WaitOneOverThenPlayAnim>("WaitOneOverThenPlayAnim")
        .Method<&WaitToPlayModelAnim::OnTimeCountDown>("OnTimeCountDown")
        .Method<&WaitToPlayModelAnim::OnAnimReset>("OnAnimReset");
    Describe<WingActionFreq>("WingActionFreq")
        .Method<&WingActionFreq::getAnimatorHelper>("getAnimatorHelper")
        .Method<&WingActionFreq::findGhostParent>("findGhostParent");
    Describe<engine::SceneObject>("SceneObject")
        .Method<&VeltExtend::EX_WaitToPlayModelAnim>("EX_WaitToPlayModelAnim")
        .Method<&VeltExtend::WaitOneOverThenPlayAnim>("WaitOneOverThenPlayAnim");
    DescribeAnimatorExtension();
}

}  // namespace game
