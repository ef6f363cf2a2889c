#include "actor/Ghost.h"

#include "actor/BasicInfoFacade.h"
#include "actor/anim/AnimatorDefine.h"
#include "actor/anim/AnimatorExtension.h"
#include "actor/bridge/GuardMgrFacade.h"
#include "actor/looks/HorseInfoMgr.h"
#include "actor/registry/GhostMgr.h"
#include "actor/titles/HeadTitleFacade.h"
#include "actor/titles/HeadTitleUpdateFacade.h"
#include "combat/hits/BuffEffectMgr.h"
#include "control/movement/MovementFacade.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "render/effects/EffectFacade.h"
#include "script/queries/FuncIdDefine.h"

namespace game {
namespace {

Ghost* PetOf(const Ghost& owner) {
    const auto eid = static_cast<int>(owner.GetEntityProp(FuncIdDefine::EP_attr_pet_eid));
    return eid != 0 ? GhostMgr::Instance().GetGhost(eid) : nullptr;
}

float Fill(std::int64_t hp, std::int64_t maxHp) {
    return maxHp != 0 ? static_cast<float>(hp) / static_cast<float>(maxHp) : 0;
}

}  // namespace

void Ghost::MovementReaction(MovementType movetype) {
    if (movetype == MovementType::None) return;
    AnimatorExtension::SetGhostMoveAnim(
        this, movetype == MovementType::SEEKER || movetype == MovementType::MANUAL);
}

void Ghost::RiderShowReaction(engine::SceneObject* horse) {
    DelaySetHorseAnimState(horse != nullptr);
    if (const auto buffs = m_BuffEffectMgr) buffs->RefreshBuffEffectsPosAndScale();
}

void Ghost::CombatReaction(CombatState combatType, bool state) {
    if (combatType != CombatState::Attacking) return;
    AnimatorExtension::SetGhostBattleAnim(this, state);
    if (state) MovementFacade::ClearFollowPath(this, /*full=*/false);
}

void Ghost::GhostStateReaction(GhostStateType type, bool state) {
    if (Ghost* pet = PetOf(*this)) pet->SetGhostState(type, state);

    switch (type) {
        case GhostStateType::Offline:
        case GhostStateType::Hide:
            SetHeadTitleState();
            UpdateShadow();
            SetGhostModelVisible();
            break;
        case GhostStateType::Invisible:
        case GhostStateType::SettingHide:
        case GhostStateType::PlayerDieHidePet:
            SetGhostModelVisible();
            break;
        case GhostStateType::Die:
            HeadTitleFacade::SetShowType(this,
                                         state ? HeadTitleShowType::None : HeadTitleShowType::All);
            SetHeadTitleState();
            UpdateShadow();
            if (state) EffectFacade::EndSolidification(*this);  // or he would stand there dead
            SetGhostCanMove(GhostCantMoveReason::PlayerDie, !state);
            AnimatorExtension::SetBool(this, AnimatorDefine::Bool_Die, state);
            if (!state) HorseInfoMgr::Instance().InitHorseInfo(EID);
            break;
        case GhostStateType::Collect:
            if (state && EID == GhostMgr::PlayerEid())
                HorseInfoMgr::Instance().OffHorseImmediate(EID);
            break;
        case GhostStateType::Jumping:
            ReactToJump(state);
            break;
        default:
            break;
    }
}

// The jumper's pet has got the flag already, like any other state of its owner.
void Ghost::ReactToJump(bool jumping) {
    SetGhostModelVisible();
    SetGhostCanMove(GhostCantMoveReason::Jumping, !jumping);
    if (EID == GhostMgr::PlayerEid()) {
        if (engine::SceneObject* guard = GuardMgrFacade::GetGuardObject())
            guard->SetActive(!jumping);
        HorseInfoMgr::Instance().OffHorseImmediate(EID);
    }
    AnimatorExtension::SetGhostJumpAnim(this, jumping);
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_Ghost_JUMP_STATE_CHANGE, EID,
                                       jumping ? 1 : 0);
}

void Ghost::SetHeadTitleState() { HeadTitleUpdateFacade::SetHeadShowState(this, IsPresent()); }

void Ghost::GhostBasicInfoReaction(HealthInfoType type, std::int64_t, std::int64_t newdata) {
    if (type == HealthInfoType::CacheHp) {
        HeadTitleFacade::SetHpAmount(this, Fill(newdata, BasicInfoFacade::GetMaxHp(this)));
    } else if (type == HealthInfoType::MaxHp) {
        HeadTitleFacade::SetHpAmount(this, Fill(BasicInfoFacade::GetRealHp(this), newdata));
    }
}

}  // namespace game
