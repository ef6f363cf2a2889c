#include "actor/GhostBase.h"

#include "actor/BasicInfo.h"
#include "actor/BasicInfoFacade.h"
#include "actor/bridge/ExtFacade.h"
#include "actor/registry/GhostMgr.h"
#include "actor/titles/HeadTitleFacade.h"
#include "actor/titles/HeadTitleUpdateFacade.h"
#include "data/player/PlayerInfoMgr.h"
#include "render/effects/EffectMgr.h"
#include "script/hotfix/ILDefine.h"
#include "script/queries/FuncIdDefine.h"
#include "script/queries/Query.h"

namespace game {

// ---- the head title ----

GhostComp* GhostBase::m_HeadTitleContainer() const {
    static const std::string kName = ILDefine::ILClassName_HeadTitleFunction;
    return GetCompByStr(kName);
}

bool GhostBase::AddHeadTitle() {
    if (m_HeadTitleContainer() == nullptr) HeadTitleUpdateFacade::AddHeadTitle(this);
    return true;
}

void GhostBase::setHead(bool) {
    if (!AddHeadTitle() || m_HeadTitleContainer() == nullptr) return;
    if (GhostType != GhostType::GHOST_TYPE_NPC) {
        HeadTitleFacade::SetShowType(
            this, isTarget() || IsFriend() ? HeadTitleShowType::All : HeadTitleShowType::None);
    }
    if (auto* health = GetComp<BasicInfo>()) health->SetHpInfoShow();
    HeadTitleFacade::SetName(this, ShowName());
    HeadTitleFacade::SetDeduction(this, "", /*show=*/true);
}

void GhostBase::delHead() {
    if (m_HeadTitleContainer() != nullptr)
        HeadTitleFacade::SetShowType(this, HeadTitleShowType::None);
}

// ---- being the player's target ----

void GhostBase::SetTargetState(bool state) {
    if (state == isTarget()) return;
    SetIsTarget(state);
    if (state) {
        OnBecameTarget();
    } else {
        OnRmvTarget();
    }
}

void GhostBase::OnBecameTarget() {
    setHead(/*force=*/false);
    ExtFacade::Instance().onGhostBecameTarget(this);
}

void GhostBase::OnRmvTarget() {
    HideHealth();
    ExtFacade::Instance().onGhostRemoveTarget(this);
}

void GhostBase::HideHealth() {
    if (GhostType != GhostType::GHOST_TYPE_NPC && !IsFriend()) delHead();
}

void GhostBase::OnClickMe() {
    if (CheckGhostState(GhostStateType::Offline)) return;
    const auto place = [self = engine::Handle(this)](engine::SceneObject* marker, int) {
        if (self && marker != nullptr)
            marker->GetTransform().SetPosition(self->GetTransform().Position());
    };
    EffectMgr::Instance->PlayEffect("UI/target_selection", /*owner=*/nullptr,
                                    /*isOtherEffects=*/false, /*castTime=*/0,
                                    EffectCallback::Closure(place));
}

// ---- who may be attacked ----

bool GhostBase::IsFriend() const {
    const Ghost* player = GhostMgr::Instance().Player();
    if (player == nullptr) return false;
    const std::int64_t faction = player->GetEntityProp(FuncIdDefine::EP_attr_faction_id);
    return faction != 0 && faction == GetEntityProp(FuncIdDefine::EP_attr_faction_id);
}

void GhostBase::MarkFriend() {
    const bool isFriend = IsFriend();
    // A corpse has no head title. Its revival looks again.
    if (isFriend == isMarkedAsFriend_ || CheckGhostState(GhostStateType::Die)) return;
    isMarkedAsFriend_ = isFriend;
    if (isFriend) return setHead(/*force=*/false);
    HeadTitleFacade::RevertShowType(this);
    HeadTitleFacade::SetName(this, ShowName());
}

bool GhostBase::checkIsSameFaction() const {
    const std::int64_t faction =
        PlayerInfoMgr::Instance().getEntityAttr(FuncIdDefine::EP_attr_faction_id);
    return faction != 0 && faction == GetEntityProp(FuncIdDefine::EP_attr_faction_id);
}

bool GhostBase::GetIsNotSelectable() const {
    return m_bIsNotSelectable || GetEntityProp(FuncIdDefine::EP_attr_m_cant_be_selected) > 0;
}

bool GhostBase::IsAboutToFall() const {
    const auto* health = GetComp<BasicInfo>();  // none in the pool
    return !isDie() && health != nullptr && health->RealHp() == 0;
}

bool GhostBase::CheckCanBeTarget() {
    return mCanSel && !GetIsNotSelectable() && !isDie() && BasicInfoFacade::CheckIsAlive(this) &&
           !CheckGhostState(GhostStateType::Offline) && !CheckGhostState(GhostStateType::Hide) &&
           Owner().ActiveSelf();
}

bool GhostBase::CheckCanBeAttack() {
    if (GhostType == GhostType::GHOST_TYPE_TOMBSTONE || checkIsSameFaction() ||
        !CheckCanBeTarget() ||
        CheckGhostForbid(FuncIdDefine::CP_Client_Forbid_cant_be_beattack_EX)) {
        return false;
    }
    const auto verdict = Query("CheckCanBeAttackExt", EID);
    return !verdict || verdict->GetBool(0);
}

}  // namespace game
