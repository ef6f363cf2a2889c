#include "control/player/Bindings.h"

#include "control/player/PlayerActionTrigger.h"
#include "control/player/PlayerControlUtils.h"
#include "control/player/PlayerDeriveFacade.h"
#include "control/player/PlayerFacade.h"
#include "control/player/PlayerFightControl.h"
#include "control/player/PlayerMoveControl.h"
#include "engine/lua/Describe.h"

namespace game {

using engine::Describe;

namespace {

void DescribePlayerActor() {
    using Player = PlayerMoveControl;
    Describe<PlayerMoveControl>("PlayerMoveControl")
        .Extends<Ghost>()
        .Property<&Player::Eid>("Eid")
        .Property<&Player::cameraDistance>("cameraDistance")
        .Property<&Player::cameraHeight>("cameraHeight")
        .Property<&Player::cameraAngle>("cameraAngle")
        .Property<&Player::SoundID>("SoundID")
        .Property<&Player::PKModeIsChange>("PKModeIsChange")
        .Property<&Player::m_fAttackSpeedRatio>("m_fAttackSpeedRatio")
        .Property<&Player::m_fSkillProtectTime, &Player::SetSkillProtectTime>("m_fSkillProtectTime")
        .Property<&Player::m_fAutoAttackRange>("m_fAutoAttackRange")
        .Property<&Player::m_fAutoAttackPower>("m_fAutoAttackPower")
        .Property<&Player::m_TransformModel>("m_TransformModel")
        .Property<&Player::m_bIsWingEquipped>("m_bIsWingEquipped")
        .Property<&Player::m_bIsAttacking>("m_bIsAttacking")
        .Property<&Player::m_bIsAttackDash>("m_bIsAttackDash")
        .Property<&Player::m_bIsAttackMoveAllowed>("m_bIsAttackMoveAllowed")
        .Property<&Player::m_fAttackDashTimer>("m_fAttackDashTimer")
        .Property<&Player::m_fAttackDashCDTimer>("m_fAttackDashCDTimer")
        .Property<&Player::m_fAttackDashDistance>("m_fAttackDashDistance")
        .Property<&Player::m_fSingTimer>("m_fSingTimer")
        .Property<&Player::mTargetBackup>("mTargetBackup")
        .Property<&Player::CurUseSkillId>("CurUseSkillId")
        .Property<&Player::mTarget, &Player::set_mTarget>("mTarget")
        .Property<&Player::IsNemesisConfirmed, &Player::SetIsNemesisConfirmed>("IsNemesisConfirmed")
        .Method<&Ghost::ClearAttackState>("ClearAttackState")
        .Method<static_cast<void (Player::*)(bool, bool)>(&Player::ClearAttackState)>(
            "ClearAttackState")
        .Method<&Player::getTarget>("getTarget")
        .Method<&Player::getCacheTarget>("getCacheTarget")
        .Method<&Player::getTargetBackup>("getTargetBackup")
        .Method<&Player::setTarget>("setTarget")
        .Method<&Player::setShowTarget>("setShowTarget")
        .Method<&Player::ClickNpc>("ClickNpc")
        .Method<&Player::GetRadius>("GetRadius")
        .Method<&Player::GetCurSkillID>("GetCurSkillID")
        .Method<&Player::isDie>("isDie")
        .Method<&Player::getActionType>("getActionType")
        .Method<&Player::HasPathPoint>("HasPathPoint")
        .Method<&Player::GetPathPoint>("GetPathPoint")
        .Method<&Player::CurInMoving>("CurInMoving")
        .Method<&Player::GetOldPosition>("GetOldPosition")
        .Method<&Player::ClearFollowPath>("ClearFollowPath")
        .Method<&Player::CancelAttack>("CancelAttack")
        .Method<&Player::InterruptAction>("InterruptAction")
        .Method<&Player::SendOnHorseReq>("SendOnHorseReq")
        .Method<&Player::Shake>("Shake")
        .Method<&Player::Beyond>("Beyond");
}

void DescribeFights() {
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
        .Static<&PlayerFightControl::CreateFlyingObj>("CreateFlyingObj", /*targetEid=*/0);
}

}  // namespace

void DescribeControlPlayer() {
    DescribePlayerActor();
    DescribeFights();
    Describe<PlayerDeriveFacade>("PlayerDeriveFacade")
        .Static<&PlayerDeriveFacade::GetPlayerGhost>("GetPlayerGhost")
        .Static<&PlayerDeriveFacade::GetGhostGameObject>("GetGhostGameObject")
        .Static<&PlayerDeriveFacade::GetGhostExistState>("GetGhostExistState")
        .Static<&PlayerDeriveFacade::DistanceWithPos>("DistanceWithPos")
        .Static<&PlayerDeriveFacade::GetHeight>("GetHeight")
        .Static<&PlayerDeriveFacade::OnRide>("OnRide")
        .Static<&PlayerDeriveFacade::MovePlayerByNet>("MovePlayerByNet")
        .Static<&PlayerDeriveFacade::AsyncMovePlayerByNet>("AsyncMovePlayerByNet")
        .Static<&PlayerDeriveFacade::AcyncWarriorDash>("AcyncWarriorDash")
        .Static<&PlayerDeriveFacade::SetPlayerMoveSpeed>("SetPlayerMoveSpeed")
        .Static<&PlayerDeriveFacade::GetOldPosition>("GetOldPosition")
        .Static<&PlayerDeriveFacade::ResetCameraDistance>("ResetCameraDistance")
        .Static<&PlayerDeriveFacade::BeginOrder>("BeginOrder")
        .Static<&PlayerDeriveFacade::LatestOrder>("LatestOrder")
        .Static<&PlayerDeriveFacade::SetTarget>("SetTarget")
        .Static<&PlayerDeriveFacade::SetCacheTarget>("SetCacheTarget")
        .Static<&PlayerDeriveFacade::ClearAttackState>("ClearAttackState")
        .Static<&PlayerDeriveFacade::IsFixedAttackSpeedRatio>("IsFixedAttackSpeedRatio")
        .Static<&PlayerDeriveFacade::GetAttackSpeedRatio>("GetAttackSpeedRatio")
        .Static<&PlayerDeriveFacade::SetPKModeChangeState>("SetPKModeChangeState")
        .Static<&PlayerDeriveFacade::Revive>("Revive")
        .Static<&PlayerDeriveFacade::ChangeBody>("ChangeBody")
        .Static<&PlayerDeriveFacade::ChangeMaterial>("ChangeMaterial")
        .Static<&PlayerDeriveFacade::HideMyselfBeforeTransitioningScene>(
            "HideMyselfBeforeTransitioningScene")
        .Static<&PlayerDeriveFacade::PlayEnterSceneEffectOnMyself>("PlayEnterSceneEffectOnMyself")
        .Static<&PlayerDeriveFacade::PlayEnterInstanceEffectOnMyself>(
            "PlayEnterInstanceEffectOnMyself");
    Describe<PlayerFacade>("PlayerFacade")
        .StaticProperty<&PlayerFacade::PlayerEid>("PlayerEid")
        .StaticProperty<&PlayerFacade::Player>("Player")
        .Static<&PlayerFacade::ClearFollowPath>("ClearFollowPath");
}

}  // namespace game
