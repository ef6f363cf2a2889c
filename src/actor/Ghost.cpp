#include "actor/Ghost.h"

#include "actor/BasicInfoFacade.h"
#include "actor/bridge/ExtFacade.h"
#include "actor/registry/GhostMgr.h"
#include "combat/hits/BuffEffectMgr.h"
#include "combat/skills/CombatSystem.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Updater.h"
#include "engine/base/Time.h"
#include "resource/pools/CacheObjects.h"
#include "script/extensions/BitOper.h"
#include "script/queries/FuncIDMgr.h"
#include "script/queries/FuncIdDefine.h"
#include "world/map/GameSceneManager.h"

namespace game {
namespace {

constexpr float kSearchRangeCells = 40;
constexpr float kCellSize = 0.25f;

template <class Flag>
std::int32_t Bit(Flag flag) {
    return static_cast<std::int32_t>(1u << (static_cast<unsigned>(flag) & 31));
}

engine::Action FrameUpdateOf(Ghost* ghost) {
    return engine::Action::To<static_cast<void (Ghost::*)()>(&Ghost::OnUpdate)>(ghost);
}

int PropId(const std::string& name) { return FuncIDMgr::Instance().GetFuncID(name); }

}  // namespace

Ghost::Ghost() = default;
Ghost::~Ghost() = default;

void Ghost::SetEID(int eid) {
    if (eid == EID) return;
    if (EID != 0) {
        GhostMgr::Instance().JustRemoveGhost(GhostType::GHOST_TYPE_PLAYER, EID);
        CacheObjects::ChangeHeadTitleEid(EID, eid);
        ExtFacade::Instance().onPlayerEidChanged(EID, eid);
    }
    EID = eid;
}

// ---- life cycle ----

void Ghost::OnCreated() {
    OnAwake();
    Updater::Instance().onGhostUpdate.Add(FrameUpdateOf(this));
}

void Ghost::OnDestroyed() {
    Updater::Instance().onGhostUpdate.Remove(FrameUpdateOf(this));
    OnGhostDestroy();
    RemoveComp(
        GhostCompType::HeadTitleBase);  // its plate lies elsewhere, and goes back to the stock
}

void Ghost::OnUpdate() {
    // By index: a component may add or remove components.
    for (std::size_t i = 0; i < comps_.size(); ++i) comps_[i]->OnUpdate();

    const float now = engine::Time::Real();
    const float elapsed = now - lastOwnUpdateSeconds_;
    if (elapsed <= Updater::GhostSlowDeltaTime) return;
    lastOwnUpdateSeconds_ = now;
    OnUpdate(elapsed);
}

// ---- entity properties ----

void Ghost::SetEntityProp(int id, std::int64_t data) {
    ExtFacade::Instance().onAttrChange(this, id, data);
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_GHOST_ENTITY_PROP_CHANGED, EID, id,
                                       data);
}

void Ghost::SetEntityStringProp(int id, const std::string& data) {
    ExtFacade::Instance().onStringAttrChange(this, id, data);
}

std::int64_t Ghost::GetEntityPropByName(const std::string& idname) const {
    return GetEntityProp(PropId(idname));
}

std::string Ghost::GetEntityStringPropByName(const std::string& idname) const {
    return GetEntityStringProp(PropId(idname));
}

void Ghost::SetEntityPropByName(const std::string& idname, std::int64_t data) {
    SetEntityProp(PropId(idname), data);
}

void Ghost::SetEntityStringPropByName(const std::string& idname, const std::string& data) {
    SetEntityStringProp(PropId(idname), data);
}

bool Ghost::CheckGhostForbid(int type) const {
    return BitOper::CheckBitState(GetEntityProp(FuncIdDefine::EP_attr_clientForbidtome_data_ex),
                                  type);
}

bool Ghost::hasEffect(int effectId) const {
    return BitOper::CheckBitState(GetEntityProp(FuncIdDefine::EP_attr_effect_data), effectId);
}

EffectObjects Ghost::getEffectObjs(int effectId) const {
    return m_BuffEffectMgr ? m_BuffEffectMgr->GetEffectObjs(effectId) : EffectObjects();
}

bool Ghost::ContainsEffectByType(int type) const {
    return m_BuffEffectMgr && m_BuffEffectMgr->ContainsEffectByType(
                                  GetEntityProp(FuncIdDefine::EP_attr_effect_data), type);
}

void Ghost::UpdateEffect() {
    const auto buffs = m_BuffEffectMgr;
    if (buffs && !CheckGhostState(GhostStateType::Die))
        buffs->Update(GetEntityProp(FuncIdDefine::EP_attr_effect_data));
}

// ---- flags ----

bool Ghost::CheckGhostState(GhostStateType type) const { return (m_State & Bit(type)) != 0; }

void Ghost::SetGhostState(GhostStateType type, bool state) {
    if (state == CheckGhostState(type)) return;
    m_State ^= Bit(type);
    ExtFacade::Instance().onGhostStateChanged(this, static_cast<int>(type), state);
}

bool Ghost::CheckCombatState(CombatState type) const { return (m_CombatState & Bit(type)) != 0; }

void Ghost::SetCombatState(CombatState type, bool state) {
    if (state == CheckCombatState(type)) return;
    m_CombatState ^= Bit(type);
    ExtFacade::Instance().onAttackStateChanged(this, static_cast<int>(type), state);
}

void Ghost::SetGhostCanMove(GhostCantMoveReason type, bool state) {
    if (state) {
        m_CantMoveMap.erase(type);
    } else {
        m_CantMoveMap.insert(type);
    }
}

// ---- targets and attacks ----

void Ghost::LookAtTarget() {
    const Ghost* target = m_Target();
    if (target == nullptr) return;
    engine::Vector3 point = target->GetTransform().Position();
    point.y = GetTransform().Position().y;
    LookAtTarget(point);
}

bool Ghost::Attack(int, bool, bool force) {
    if (force) GhostManualOperReaction(ManualOperType::UseSkill);
    return BasicInfoFacade::CheckIsAlive(this);
}

void Ghost::ClearAttackState() {
    if (m_combatSystem) m_combatSystem->ClearAttackState();
}

void Ghost::SetLastAttack(int eid) {
    LastAttackMe = eid;
    OnLastAttackMeChanged(eid);
}

void Ghost::OnLastAttackMeChanged(int newEid) {
    ExtFacade::Instance().onLastAttackMeChanged(this, newEid);
}

float Ghost::GetFindTargetRange() const {
    return GameSceneManager::Instance().SearchRangeRate() * kSearchRangeCells * kCellSize;
}

}  // namespace game
