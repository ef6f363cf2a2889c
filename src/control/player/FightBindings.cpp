#include "control/player/FightBindings.h"

#include "control/player/PlayerActionTrigger.h"
#include "control/player/PlayerControlUtils.h"
#include "control/player/PlayerFightControl.h"
#include "control/player/PlayerMoveControl.h"
#include "engine/lua/Describe.h"

namespace game {

using engine::Describe;

void DescribePlayerFights() {
    Describe<PlayerActionTrigger>("PlayerActionTrigger")
        .Property<&PlayerActionTrigger::Actor>("Owner")
        .Static<&PlayerActionTrigger::CanPlayBellow>("CanPlayBellow")
        .Method<&PlayerActionTrigger::SetSidAndSkillID>("SetSidAndSkillID")
        .Method<&PlayerActionTrigger::ResetFlags>("ResetFlags")
        .Method<&PlayerActionTrigger::GetLinkFlag>("GetLinkFlag")
        .Method<&PlayerActionTrigger::GetTeleportFlag>("GetTeleportFlag")
        .Method<&PlayerActionTrigger::ResetTeleportFlag>("ResetTeleportFlag")
        .Method<&PlayerActionTrigger::OnAttack>("OnAttack")
        .Method<&PlayerActionTrigger::OnLink>("OnLink")
        .Method<&PlayerActionTrigger::MoveState>("MoveState")
        .Method<&PlayerActionTrigger::OnSound>("OnSound")
        .Method<&PlayerActionTrigger::OnSoundBellow>("OnSoundBellow")
        .Method<&PlayerActionTrigger::On3DSound>("On3DSound")
        .Method<&PlayerActionTrigger::OnTeleport>("OnTeleport")
        .Method<&PlayerActionTrigger::OnRideJumpComp>("OnRideJumpComp")
        .Method<&PlayerActionTrigger::OnHit>("OnHit")
        .Method<&PlayerActionTrigger::OnShowBossNames>("OnShowBossNames")
        .Method<&PlayerActionTrigger::OnShowSubtitle>("OnShowSubtitle")
        .Method<&PlayerActionTrigger::OnShowSubtitleLanguage>("OnShowSubtitleLanguage")
        .Method<&PlayerActionTrigger::OnShowSubtitleBg>("OnShowSubtitleBg")
        .Method<&PlayerActionTrigger::PlayEffect>("PlayEffect")
        .Method<&PlayerActionTrigger::CreateRoleMotion>("CreateRoleMotion")
        .Method<&PlayerActionTrigger::LeapStart>("LeapStart")
        .Method<&PlayerActionTrigger::OnStartGenericRadialBlur>("OnStartGenericRadialBlur")
        .Method<&PlayerActionTrigger::OnEndGenericRadialBlur>("OnEndGenericRadialBlur");
    Describe<PlayerControlUtils>("PlayerControlUtils")
        .StaticProperty<&PlayerControlUtils::Control>("Control")
        .StaticProperty<&PlayerControlUtils::MoveSpeed>("MoveSpeed")
        .Static<&PlayerControlUtils::Resgiter>("Resgiter")
        .Static<&PlayerControlUtils::Dispose>("Dispose")
        .Static<&PlayerControlUtils::SendOnHorseReq>("SendOnHorseReq")
        .Static<&PlayerControlUtils::SendOffHorseReq>("SendOffHorseReq")
        .Static<&PlayerControlUtils::setTarget>("setTarget")
        .Static<&PlayerControlUtils::setShowTarget>("setShowTarget")
        .Static<&PlayerControlUtils::UpdateTarget>("UpdateTarget")
        .Static<&PlayerControlUtils::UpdateAttackTargetIndicator>("UpdateAttackTargetIndicator")
        .Static<&PlayerControlUtils::SendAttackMessage>("SendAttackMessage")
        .Static<&PlayerControlUtils::Shake>("Shake")
        .Static<&PlayerControlUtils::CameraMotionEffect>("CameraMotionEffect")
        .Static<&PlayerControlUtils::OnPlayerRevive>("OnPlayerRevive")
        .Static<&PlayerControlUtils::ChangePlayerModel>("ChangePlayerModel")
        .Static<&PlayerControlUtils::Beyond>("Beyond")
        .Static<&PlayerControlUtils::determinant>("determinant");
    Describe<PlayerFightControl>("PlayerFightControl")
        .StaticProperty<&PlayerFightControl::Control>("Control")
        .Static<&PlayerFightControl::IsInAttackRange>("IsInAttackRange")
        .Static<&PlayerFightControl::CheckSkillID>("CheckSkillID")
        .Static<&PlayerFightControl::playAction>("playAction")
        .Static<&PlayerFightControl::CreateAttackSrcEffect>("CreateAttackSrcEffect")
        .Static<&PlayerFightControl::CreateAttackTgtEffect>("CreateAttackTgtEffect")
        .Static<&PlayerFightControl::CreateFlyingObj>("CreateFlyingObj");
}

}  // namespace game
