#include "combat/skills/SkillImp.h"

#include <optional>
#include <utility>

#include "actor/BasicInfoFacade.h"
#include "actor/Ghost.h"
#include "actor/anim/AnimatorDefine.h"
#include "actor/anim/AnimatorExtension.h"
#include "actor/anim/KinemoFacade.h"
#include "actor/bridge/ExtFacade.h"
#include "actor/registry/GhostMgr.h"
#include "combat/skills/CameraZoomerForSkill.h"
#include "combat/skills/CombatFacade.h"
#include "combat/skills/CombatSystem.h"
#include "combat/skills/SkillDataSheet.h"
#include "combat/skills/SkillFacade.h"
#include "control/movement/Movement.h"
#include "control/movement/MovementFacade.h"
#include "control/player/PlayerActionTrigger.h"
#include "control/player/PlayerControlUtils.h"
#include "control/player/PlayerFightControl.h"
#include "core/time/DelayedTaskMgr.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/base/Text.h"
#include "render/effects/EffectMgr.h"
#include "render/post/CameraAnimationAutoSuicide.h"
#include "resource/bundles/ResourceManager.h"
#include "script/queries/Query.h"
#include "session/Global.h"
#include "world/map/GameMapManager.h"

namespace game {

namespace {

/// The clip's name, and after a "|" the path of a fake time line, if there is one.
std::vector<std::string_view> ClipColumn(int skillId) {
    return engine::Split(SkillDataSheet::GetStringValue(skillId, "onGetSkillClipNameData"), '|');
}

/// Reads a column of the form "1.5#200".
std::optional<std::pair<float, float>> TwoNumbers(int skillId, std::string_view column) {
    const auto parts = engine::Split(SkillDataSheet::GetStringValue(skillId, column), '#');
    if (parts.size() != 2) return std::nullopt;
    const auto first = engine::ParseFloat(parts[0]);
    const auto second = engine::ParseFloat(parts[1]);
    if (!first || !second) return std::nullopt;
    return std::pair(*first, *second);
}

engine::Vector3 HalfHeightOf(const Ghost& ghost) {
    return engine::kUp * (ghost.GetHeight(/*useHeadtitle=*/true) * 0.5f);
}

}  // namespace

std::unique_ptr<SkillImp> SkillImp::GetImp(UseSkillType type) {
    switch (type) {
        case UseSkillType::NeedTarget:
            return std::make_unique<SkillImpNeedTarget>(SkillControl::GetSkillImpId(), type);
        case UseSkillType::NeedPosition:
            return std::make_unique<SkillImpNeedPosition>(SkillControl::GetSkillImpId(), type);
        case UseSkillType::NoNeed:
            return std::make_unique<SkillImpNoNeed>(SkillControl::GetSkillImpId(), type);
        default:
            return nullptr;
    }
}

void SkillImp::PlayGhostSkillAnim(Ghost* owner, int sid) {
    const std::string clip(ClipColumn(sid).front());
    AnimatorExtension::SetAnimSpeed(owner, SkillFacade::GetAttackSpeed(owner));

    // "attack2" sets the parameter "attack" to 2 and clears "skill", and the other way round.
    const bool isAttack = clip.find(AnimatorDefine::String_Attack) != std::string::npos;
    if (!isAttack && clip.find(AnimatorDefine::String_Skill) == std::string::npos) return;
    const auto& prefix = isAttack ? AnimatorDefine::String_Attack : AnimatorDefine::String_Skill;
    const int parameter = isAttack ? AnimatorDefine::Int_Attack : AnimatorDefine::Int_Skill;
    const int other = isAttack ? AnimatorDefine::Int_Skill : AnimatorDefine::Int_Attack;

    AnimatorExtension::SetInteger(owner, other, 0);
    AnimatorExtension::PlayClip(owner, KinemoFacade::StringToHash(clip));
    AnimatorExtension::SetInteger(owner, parameter,
                                  engine::ParseInt(engine::Replaced(clip, prefix, "")).value_or(0));
    AnimatorExtension::ResetProcess(owner);
}

void SkillImp::InitSkill(Ghost* owner, int sid) {
    Owner = owner;
    SkillSid = sid;
    Owner->SetCombatState(CombatState::Attacking, true);
    Owner->SetCombatState(CombatState::Start, true);
    Owner->SetCombatState(CombatState::Linked, false);
    CombatFacade::SetSendUseSkillSid(owner, sid);
    ShowSkillUse();
}

void SkillImp::OnUpdate() {
    if (!AnimatorExtension::IsOnActionAttack(Owner.get(), /*onlyConsiderBeforeLink=*/true)) {
        Dispose();
    }
}

void SkillImp::Dispose() {
    Ghost* owner = std::exchange(Owner, nullptr).get();
    // Who was killed in mid-swing stays dead.
    if (owner != nullptr && BasicInfoFacade::CheckIsAlive(owner)) {
        owner->playAction(GhostActionType::Idle);
    }
    SkillFacade::OnDispose(this);
}

CombatSystem* SkillImp::Combat() const { return Owner->m_combatSystem.get(); }

void SkillImp::ShowSkillUse() {
    const GameMapManager* map = GameMapManager::Instance();
    if (map == nullptr || !map->mLoadMapFinish) return;
    CalcTargetPos();

    // The steps run queries of their own, which overwrite the answer.
    std::vector<CastStepIndex> steps;
    if (const auto answer = Query("GetSkillUseFunc", SkillSid)) {
        for (int cell = 0; cell < answer->nNonius(); ++cell) {
            steps.push_back(CastStepIndex{answer->GetInt(static_cast<std::int16_t>(cell))});
        }
    }
    for (const CastStepIndex step : steps) RunStep(step);

    const Ghost* target = Owner->m_Target();
    ExtFacade::Instance().onGhostUseSkill(Owner.get(), SkillSid,
                                          target != nullptr ? target->EID : 0);
}

void SkillImp::CalcTargetPos() {
    if (CombatFacade::IsAttackRange(Combat(), SkillSid)) {
        const Ghost& target = *Owner->m_Target();
        attackTargetPos_ = target.GetTransform().Position() + HalfHeightOf(target);
        attackTargetEid_ = target.EID;
    } else {
        const float reach = CombatFacade::GetSkillDistance(Combat(), SkillSid);
        attackTargetPos_ =
            PlayerControlUtils::Beyond(Owner->GetTransform(), reach, 0) + HalfHeightOf(*Owner);
        attackTargetEid_ = 0;
    }
}

void SkillImp::RunStep(CastStepIndex step) {
    switch (step) {
        case CastStepIndex::ClearFollowPath:
            return ClearFollowPath();
        case CastStepIndex::SetLookAtTarget:
            return CombatFacade::LookAtTarget(Combat());
        case CastStepIndex::SetAttackLinkerInfo:
            return SetAttackLinkerInfo();
        case CastStepIndex::PlayAnim:
            return PlayAnim();
        case CastStepIndex::SetSkillCanMove:
            return Owner->SetGhostState(
                GhostStateType::SkillCantMove,
                SkillDataSheet::GetIntValue(SkillSid, "onGetSkillMoveAllowedData") == 0);
        case CastStepIndex::SkillEffect:
            return SkillEffect();
        case CastStepIndex::FlyingObjEffect:
            return FlyingObjEffect();
        case CastStepIndex::SkillWithCamera:
            return SkillWithCamera();
        case CastStepIndex::SendAttackMessage:
            return SendAttackMessage();
        case CastStepIndex::SkillMotionBlur:
            return SkillMotionBlur();
    }
}

void SkillImp::ClearFollowPath() {
    Movement* movement = Owner->m_movementSystem.get();
    if (!MovementFacade::CurInMoving(movement)) return;
    if (MovementFacade::HasPathPoint(movement)) MovementFacade::ClearFollowPath(movement);
    Owner->playAction(GhostActionType::Idle);
}

void SkillImp::SetAttackLinkerInfo() {
    CombatFacade::SetAttackLinkNumber(Combat());
    SkillFacade::SetTriggerInfo(Owner.get(), SkillSid);
    SkillFacade::ResetOnlinkFlag(Owner.get());
}

void SkillImp::PlayAnim() {
    PlayGhostSkillAnim(Owner.get(), SkillSid);
    const auto clips = ClipColumn(SkillSid);
    if (clips.size() > 1 && !clips[1].empty()) FakeTimeLine(clips[1]);
}

void SkillImp::FakeTimeLine(std::string_view anim) {
    constexpr const char* kName = "fakeTimeLine";
    engine::SceneObject& object = Owner->Owner();
    auto& player = object.GetOrAdd<engine::ClipPlayer>();
    auto* clip = ResourceManager::Instance().LoadBundle<engine::Clip>(
        "ResFile/" + std::string(anim), /*isHotRes=*/true, /*isCompUnload=*/false);
    if (clip == nullptr) return SkillFacade::OnLink(Owner.get());

    player.Add(clip, kName);
    player.defaultClip = clip;
    player.playAutomatically = false;
    player.Find(kName)->speed = SkillFacade::GetAttackSpeed(Owner.get());
    player.Play(kName);
    object.GetOrAdd<PlayerActionTrigger>().SetSidAndSkillID(Owner->EID, SkillSid);
    object.GetOrAdd<CameraAnimationAutoSuicide>();
}

void SkillImp::SkillEffect() {
    const std::string& effect = SkillDataSheet::GetStringValue(SkillSid, "onGetSkillEffectSrcData");
    if (effect.empty()) return;
    const float speed = SkillFacade::GetAttackSpeed(Owner.get());
    const bool isPlayer = GhostMgr::IsGhostMyself(Owner->EID);
    const auto onLoaded = EffectCallback::Closure([=](engine::SceneObject* loaded, int) {
        EffectMgr& effects = *EffectMgr::Instance;
        // The player will cast it again, so it never leaves the pool.
        if (const auto status = effects.GetEffectPool().FindThisEff(loaded); status && isPlayer) {
            status->isResident = true;
            status->lifeTime = EffectPool::m_RresidentLife;
        }
        effects.SetEffectPlayingSpeedRatio(loaded, speed);
    });
    EffectMgr::Instance->PlayEffect(effect, &Owner->Owner(), /*isOtherEffects=*/false,
                                    /*castTime=*/0, onLoaded);

    const std::string& shake = SkillDataSheet::GetStringValue(SkillSid, "onGetSkillShakeData");
    if (!shake.empty()) PlayerControlUtils::Shake(shake, speed);
}

void SkillImp::FlyingObjEffect() {
    const std::string& projectile =
        SkillDataSheet::GetStringValue(SkillSid, "onGetSkillEffectMidData");
    if (projectile.empty()) return PlayerFightControl::CreateAttackTgtEffect(SkillSid);
    PlayerFightControl::CreateFlyingObj(projectile, SkillSid,
                                        CombatFacade::GetAttackLinkNumber(Combat()),
                                        attackTargetPos_, attackTargetEid_);
}

void SkillImp::SkillWithCamera() {
    const auto zoom = TwoNumbers(SkillSid, "onGetSkillCameraViewData");
    auto* zoomer = Owner->Owner().Get<CameraZoomerForSkill>();
    if (!zoom || zoomer == nullptr) return;
    const auto [fieldOfView, sustainMilliseconds] = *zoom;
    zoomer->SetCamera(Global::Instance().MainCamera());
    zoomer->m_fCameraHeight = fieldOfView;
    zoomer->Execute(sustainMilliseconds / 1000);
}

void SkillImp::SendAttackMessage() {
    if (!BasicInfoFacade::CheckIsAlive(Owner.get())) return;
    // First, so that nobody sees him strike on his way.
    Movement* movement = Owner->m_movementSystem.get();
    if (movement != nullptr && Owner->CheckGhostState(GhostStateType::SkillCantMove)) {
        movement->ReportHalt();
    }
    if (!PlayerControlUtils::SendSkillRequest(*Owner, SkillSid, attackTargetPos_)) return;
    const int milliseconds = SkillDataSheet::GetIntValue(SkillSid, "onGetSkillProtectTimeData");
    CombatFacade::SetProtectTime(Combat(), SkillFacade::GetAttackSpeed(Owner.get()) *
                                               (static_cast<float>(milliseconds) / 1000));
}

void SkillImp::SkillMotionBlur() {
    const auto times = TwoNumbers(SkillSid, "onGetSkillMotionEffectTime");
    if (!times) return;
    DelayedTaskMgr::Instance().After(
        times->first, [seconds = times->second] { PlayerControlUtils::ShowMotionBlur(seconds); });
}

}  // namespace game
