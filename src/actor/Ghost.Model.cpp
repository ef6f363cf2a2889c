#include "actor/Ghost.h"

#include "actor/ActorLayers.h"
#include "actor/anim/AnimComponent.h"
#include "actor/anim/AnimatorDefine.h"
#include "actor/anim/AnimatorExtension.h"
#include "actor/anim/AnimatorHelper.h"
#include "actor/looks/HorseInfoMgr.h"
#include "actor/looks/HorseRidePos.h"
#include "render/effects/EffectMgr.h"
#include "script/extensions/VeltExtend.h"
#include "script/queries/Query.h"

namespace game {

using engine::SceneObject;
using engine::Vector3;

namespace {

constexpr float kHeightOnFoot = 1;
constexpr float kHeightMounted = 1.75f;
constexpr float kNpcTitleLift = 0.25f;

}  // namespace

// ---- visibility ----

bool Ghost::CheckGhostVisibleState() const {
    using enum GhostStateType;
    for (const GhostStateType hiding : {SettingHide, Invisible, Offline, Hide}) {
        if (CheckGhostState(hiding)) return false;
    }
    return GhostType != GhostType::GHOST_TYPE_PET || !CheckGhostState(Jumping);
}

void Ghost::SetGhostModelVisible() {
    const bool visible = CheckGhostVisibleState();
    if (EffectMgr::Instance) EffectMgr::Instance->ShowEffectsOf(Owner());
    SceneObject* model = mModelPrefab();
    if (model == nullptr) return;
    const char* layer = visible ? kActorLayer : kHiddenActorLayer;
    VeltExtend::Ex_SetObjLayer(*model, layer);
    if (ShadowObject) VeltExtend::Ex_SetObjLayer(*ShadowObject, layer);
    if (!OnRide()) return;
    HorseInfoMgr& mounts = HorseInfoMgr::Instance();
    if (SceneObject* mount = mounts.GetRiseHorseModel(EID))
        VeltExtend::Ex_SetObjLayer(*mount, layer);
    if (visible) mounts.CheckHorseModelShow(EID);
}

void Ghost::SetShadowObject(SceneObject* shadowObj) {
    ShadowObject = shadowObj;
    if (shadowObj == nullptr) return;
    VeltExtend::Ex_SetObjLayer(*shadowObj,
                               CheckGhostVisibleState() ? kActorLayer : kHiddenActorLayer);
}

bool Ghost::GetGhostShowState(GhostShowType type) const {
    if (type != GhostShowType::Model) return true;
    return mModelPrefab() != nullptr && mModelPrefab()->ActiveSelf();
}

void Ghost::SetGhostShowState(GhostShowType type, bool active) {
    if (type == GhostShowType::Model && mModelPrefab() != nullptr)
        mModelPrefab()->SetActive(active);
}

void Ghost::SetShadowState(bool state) {
    if (ShadowObject) ShadowObject->SetActive(state);
}

// A pet's states are those of its owner, but it stands beside his body.
bool Ghost::IsPresent() const {
    using enum GhostStateType;
    const bool isDead = CheckGhostState(Die) && GhostType != GhostType::GHOST_TYPE_PET;
    return !isDead && !CheckGhostState(Hide) && !CheckGhostState(Offline);
}

bool Ghost::VisibleChecker() const {
    const auto gathered = Query("CheckGhostCanCollect", GetStaticID());
    return !gathered || !gathered->GetBool(0);
}

// ---- the animation driver ----

void Ghost::ChangeAnimImp(AnimType type) {
    SceneObject* model = mModelPrefab();
    if (type == AnimType::AnimHelper) {
        if (m_animComponent) RemoveComp(GhostCompType::Animation);
        auto* machine = model != nullptr ? model->Get<engine::StateMachine>() : nullptr;
        if (m_AnimatorHelper) {
            m_AnimatorHelper->ResetAnim(machine);
        } else {
            m_AnimatorHelper = std::make_shared<AnimatorHelper>(this, machine);
        }
    } else if (type == AnimType::AnimComp) {
        m_AnimatorHelper.reset();
        if (m_animComponent) return;
        m_animComponent = GetOrAddComp<AnimComponent>();
        AnimatorExtension::ResetAnimator(this, model);
    }
}

// ---- heights ----

Vector3 Ghost::m_HeadTitleLocalHeight() const {
    const SceneObject* model = mModelPrefab();
    if (!headTitleAnchor_ && model != nullptr) {
        headTitleAnchor_ = model->GetTransform().FindChild("headTitle");
    }
    return headTitleAnchor_ ? headTitleAnchor_->LocalPosition()
                            : Vector3(0, GhostParam::DefaultHeadTitleHeight, 0);
}

Vector3 Ghost::m_HeadTitleGlobalHeight() const {
    float height = m_HeadTitleLocalHeight().y;
    // A rider's body belongs to the mount, and its own scale makes up for that of the mount.
    if (const SceneObject* model = mModelPrefab()) height *= model->GetTransform().WorldScale().y;
    if (GhostType == GhostType::GHOST_TYPE_NPC) height += kNpcTitleLift;
    if (GhostType == GhostType::GHOST_TYPE_PLAYER) {
        const float saddle = HorseInfoMgr::Instance().GetRidePosLocalHeight(EID);
        if (saddle != 0) height += saddle - 1;
    }
    return GetTransform().Position() + Vector3(0, height, 0);
}

float Ghost::GetHeight(bool useHeadtitle) const {
    if (useHeadtitle) return m_HeadTitleGlobalHeight().y - GetTransform().Position().y;
    return OnRide() ? kHeightMounted : kHeightOnFoot;
}

// ---- the mount ----

bool Ghost::OnRide() const { return HorseInfoMgr::Instance().GetRideState(EID); }

engine::Transform* Ghost::HorseModelRidePos() const {
    HorseInfoMgr& mounts = HorseInfoMgr::Instance();
    if (!ridePoint_ && mounts.GetRiseModelShowState(EID)) {
        const SceneObject* mount = mounts.GetRiseHorseModel(EID);
        const auto* saddle = mount != nullptr ? mount->Get<HorseRidePos>() : nullptr;
        if (saddle != nullptr) ridePoint_ = saddle->ridepos;
    }
    return ridePoint_.get();
}

Vector3 Ghost::m_HorseModelGlobalPos() const {
    const engine::Transform* point = HorseModelRidePos();
    return point != nullptr ? point->Position() : Vector3(0);
}

Vector3 Ghost::m_HorseModelLocalPos() const {
    const engine::Transform* point = HorseModelRidePos();
    return point != nullptr ? point->LocalPosition() : Vector3(0);
}

void Ghost::DelaySetHorseAnimState(bool state) {
    int idlePose = 0;
    int runPose = 0;
    if (state) {
        const auto poses = Query("GetHorseRideAnim", HorseInfoMgr::Instance().GetUseHorseId(EID));
        idlePose = poses->GetInt(0);
        runPose = poses->GetInt(1);
    }
    AnimatorExtension::SetInteger(this, AnimatorDefine::Int_RideIdle, idlePose);
    AnimatorExtension::SetInteger(this, AnimatorDefine::Int_RideRun, runPose);
    AnimatorExtension::SetBool(this, AnimatorDefine::Bool_Ride, state);
}

}  // namespace game
