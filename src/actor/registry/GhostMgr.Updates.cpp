#include "actor/registry/GhostMgr.h"

#include <glm/geometric.hpp>

#include "actor/BasicInfoFacade.h"
#include "actor/GhostMonster.h"
#include "actor/GhostPlayer.h"
#include "actor/bridge/ExtFacade.h"
#include "actor/bridge/GhostNPCFacade.h"
#include "actor/bridge/GhostPetFacade.h"
#include "actor/bridge/SummonMgrFacade.h"
#include "combat/skills/SkillDataSheet.h"
#include "control/movement/SeekerTargetFacade.h"
#include "control/player/PlayerControlUtils.h"
#include "control/player/PlayerDeriveFacade.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/util/MathManager.h"
#include "data/Notices.h"
#include "data/player/PlayerInfoMgr.h"
#include "script/queries/FuncIdDefine.h"
#include "world/map/ClientAndServerCoordinateConverter.h"
#include "world/map/GameMapManager.h"

namespace game {

namespace {

constexpr float kTurnSeconds = 0.2f;

const FuncId kAttacksWithoutTurning{"EntityProp.attack_not_lookat_player"};

/// The property in which a player keeps what it wears of each item type.
const struct {
    FuncId itemType, property;
} kWorn[] = {
    {FuncId("ItemProp.ItemType_Equip_Weapon"), FuncId("EntityProp.attr_player_weapon")},
    {FuncId("ItemProp.ItemType_Equip_Weapon2"), FuncId("EntityProp.attr_player_weapon2")},
    {FuncId("ItemProp.ItemType_Equip_Cloth"), FuncId("EntityProp.attr_player_cloth")},
    {FuncId("ItemProp.ItemType_Equip_Wing"), FuncId("EntityProp.attr_player_wings")},
};

/// A pet or a summon walks into the range of its skill, in front of the target.
void CloseIn(GhostBase& attacker, const engine::SceneObject& target, std::int32_t skill) {
    const int cells = SkillDataSheet::GetIntValue(skill, "onGetSkillDistanceData");
    const float range = static_cast<float>(cells) * GameMapManager::fBlockSize;
    const engine::Transform& goal = target.GetTransform();
    if (glm::distance(attacker.GetTransform().Position(), goal.Position()) <= range) return;
    SeekerTargetFacade::SetTargetPoint(&attacker, PlayerControlUtils::Beyond(goal, range, 0));
}

// The attacker is looked up again after its turn, since it may have been removed meanwhile.
void AttackAfterTurn(engine::Value eid) {
    GhostBase* attacker = GhostMgr::Instance().GetGhostBaseByID(eid.Number<std::int32_t>());
    if (attacker != nullptr) attacker->playAction(GhostActionType::Attack);
}

void TurnAndAttack(std::int32_t eid, engine::SceneObject* target) {
    GhostBase* attacker = GhostMgr::Instance().GetGhostBaseByID(eid);
    if (attacker == nullptr) return;
    if (target != nullptr && attacker->GetEntityProp(kAttacksWithoutTurning) != 1) {
        attacker->LookAtPlayer(target, kTurnSeconds,
                               GhostBase::TurnCallback::To<&AttackAfterTurn>(), eid);
    } else {
        attacker->playAction(GhostActionType::Attack);
    }
}

void SummonAttackAfterTurn(engine::Value ownerEid) {
    GhostBase* summon = SummonMgrFacade::GetSummonById(ownerEid.Number<std::int32_t>());
    if (summon != nullptr) summon->playAction(GhostActionType::Attack);
}

}  // namespace

// ---- looks and properties ----

void GhostMgr::UpdateGhostOutLookByID(std::int32_t id, std::int32_t itemType, std::int32_t sid,
                                      std::int32_t status) {
    Ghost* ghost = GetGhost(id);
    if (ghost == nullptr) return;
    // Other players too are dressed from these properties when a transformation ends.
    const bool isMine = IsGhostMyself(id);
    for (const auto& worn : kWorn) {
        if (itemType != worn.itemType) continue;
        ghost->SetEntityProp(worn.property, isMine || status == 1 ? sid : 0);
        break;
    }
    if (isMine) {
        PlayerDeriveFacade::ChangeBody();
    } else if (auto* base = dynamic_cast<GhostBase*>(ghost); base && !base->m_TransformModel) {
        base->changeBody(id, itemType, sid, status, nullptr);
    }
}

void GhostMgr::UpdateGhostSpeedByID(std::int32_t id, std::int32_t speed) {
    if (IsGhostMyself(id)) {
        PlayerDeriveFacade::SetPlayerMoveSpeed(speed);
    } else if (GhostBase* ghost = GetGhostBaseByID(id)) {
        ghost->setSpeed(speed);
    }
}

void GhostMgr::UpdateGhostEffectByID(std::int32_t eid, std::int32_t key, std::int64_t data) {
    EventConnLua::Instance().PopDataPacket()->SetInt(eid).SetInt(key).SetLong(data);
    EventConnLua::Instance().SendEvent(EventNameDefine::EVENT_ENTITY_P_ATTR_CHANGE);
    if (Ghost* ghost = GetGhost(eid)) ghost->SetEntityProp(key, data);
    if (key == FuncIdDefine::EP_attr_attack_speed) UpdateGhostAtkSpeedByID(eid, 0);
}

void GhostMgr::UpdateGhostEffectByID(std::int32_t id, std::int32_t key, const std::string& effect) {
    if (Ghost* ghost = GetGhost(id)) {
        ghost->SetEntityStringProp(key, effect);
    } else if (IsGhostMyself(id) || playerEid_ == 0) {
        PlayerInfoMgr::Instance().setEntityStrAttr(key, effect);  // its actor does not exist yet
    }
}

void GhostMgr::UpdateGhostLvLById(std::int32_t id, std::int16_t lvl) {
    if (GhostBase* ghost = GetGhostBaseByID(id)) ghost->mLvl = lvl;
}

void GhostMgr::RefreshNpcTaskState() {
    ForeachGhostWithType(GhostType::GHOST_TYPE_NPC, &GhostMgr::RefreshNpcTaskFunc);
}

void GhostMgr::RefreshNpcTaskFunc(Ghost* npc) {
    if (npc != nullptr && npc->Owner().ActiveSelf()) GhostNPCFacade::AddTaskStateModle(npc);
}

// ---- positions ----

void GhostMgr::UpdateGhostPosByID(std::int32_t id, engine::Vector3 cell, std::int16_t dir) {
    if (GhostBase* ghost = GetGhostBaseByID(id)) ghost->setDesPos(cell, dir);
}

void GhostMgr::UpdateGhostPosByID(std::int32_t id, std::int32_t dir) {
    if (GhostBase* ghost = GetGhostBaseByID(id)) ghost->setDir(dir, /*isStartup=*/false);
}

void GhostMgr::UpdateGhostDashPosByID(std::int32_t id, engine::Vector3 cell) {
    if (GhostBase* ghost = GetGhostBaseByID(id)) ghost->setDashPos(cell);
}

void GhostMgr::UpdateGhostFlyPosByID(std::int32_t id, engine::Vector3 cell) {
    if (GhostBase* ghost = GetGhostBaseByID(id)) ghost->setFlyPos(cell);
}

void GhostMgr::UpdateGhostMonsterPosByID(std::int32_t id, engine::Vector3 cell) {
    if (auto* monster = dynamic_cast<GhostMonster*>(GetGhost(id))) {
        monster->setKnockbackDesPos(cell);
    }
}

void GhostMgr::UpdateGhostTeleportPosByID(std::int32_t id, engine::Vector3 cell) {
    if (auto* player = dynamic_cast<GhostPlayer*>(GetGhost(id))) player->setTeleportPos(cell);
}

// ---- attacks ----

void GhostMgr::UpdateGhostAttackByID(std::int32_t skillid, std::int32_t eidsrc, std::int32_t eidtgt,
                                     std::int32_t x, std::int32_t y, std::int32_t fuwen,
                                     std::int16_t, std::int16_t rand) {
    GhostBase* attacker = GetGhostBaseByID(eidsrc);
    if (attacker == nullptr) return;
    if (!attacker->Owner().ActiveSelf()) return RemoveGhost(eidsrc, 0);

    const bool isShot = !SkillDataSheet::GetStringValue(skillid, "onGetSkillEffectMidData").empty();
    attacker->SetSkillID(skillid);
    attacker->setTarget(eidtgt);
    attacker->setTargetPos(engine::Vector3(x, 0, y), isShot);
    attacker->SetFuwen(fuwen);
    attacker->m_Rand = rand;

    engine::SceneObject* target = GetGhostObjByID(eidtgt);
    if (target != nullptr && CheckGhostIsPet(eidsrc)) CloseIn(*attacker, *target, skillid);
    const auto attack = [eidsrc, aim = engine::Handle(target)] {
        TurnAndAttack(eidsrc, aim.get());
    };
    if (attacker->IsMonster()) {
        attack();  // its warnings are timed
    } else {
        SeekerTargetFacade::AfterArrival(attacker, engine::Action::Closure(attack));
    }
    ExtFacade::Instance().onGhostUseSkill(attacker, skillid, eidtgt);
}

void GhostMgr::UpdateSummonAttackByID(std::int32_t skillid, std::int32_t eidsrc,
                                      std::int32_t eidtgt, std::int16_t rand) {
    if (!SummonMgrFacade::ContainSummonById(eidsrc)) return;
    GhostBase* summon = SummonMgrFacade::GetSummonById(eidsrc);
    if (summon == nullptr || !summon->Owner().ActiveSelf()) return;
    summon->SetSkillID(skillid);
    summon->setTarget(eidtgt);
    summon->m_Rand = rand;

    engine::SceneObject* target = GetGhostObjByID(eidtgt);
    if (target == nullptr) return summon->playAction(GhostActionType::Attack);
    CloseIn(*summon, *target, skillid);
    summon->LookAtPlayer(target, kTurnSeconds,
                         GhostBase::TurnCallback::To<&SummonAttackAfterTurn>(), eidsrc);
}

void GhostMgr::UpdateGhostAtkSpeedByID(std::int32_t id, std::int16_t) {
    ForeachGhostWithType(GhostType::GHOST_TYPE_PET, [id](Ghost* pet) {
        if (GhostPetFacade::GetPetOwnerEid(pet) == id) GhostPetFacade::RefreshAtkSpeed(pet);
    });
    if (GhostBase* summon = SummonMgrFacade::GetSummonById(id)) {
        GhostPetFacade::RefreshAtkSpeed(summon);
    }
}

void GhostMgr::CheckSkillWarn(std::int32_t eidSrc, std::int32_t eidtgt, std::int32_t skillid,
                              std::int16_t tx, std::int16_t ty) {
    constexpr int kNoWarning = -1;
    const int shape = SkillDataSheet::GetIntValue(skillid, "onGetSkillRangeWarn");
    if (shape != kNoWarning) CreateSkillRange(eidSrc, eidtgt, skillid, shape, tx, ty);
}

void GhostMgr::CreateSkillRange(std::int32_t eidSrc, std::int32_t eidtgt, std::int32_t skillid,
                                std::int32_t shape, std::int16_t tx, std::int16_t ty) {
    GhostBase* boss = GetGhostBaseByID(eidSrc);
    if (boss == nullptr || boss->GhostType != GhostType::GHOST_TYPE_MG) return;
    const engine::Vector3 from = boss->GetTransform().Position();
    const Ghost* target = GetGhost(eidtgt);
    const float degrees =
        target != nullptr ? MathManager::Vector2Angle(target->GetTransform().Position() - from) : 0;
    const engine::Vector2 cell = ClientAndServerCoordinateConverter::ClientToServer(from);
    boss->CreateSkillRange(skillid, shape, cell.x, cell.y, tx, ty, degrees);
    ShowNotice(NotifyType::BossWarning, {"", engine::Color(1, 0, 0, 1), eidSrc});
}

// ---- health and mana ----

void GhostMgr::UpdateGhostMpById(std::int32_t id, std::int32_t mp) {
    if (Ghost* ghost = GetGhost(id)) BasicInfoFacade::SetRealMp(ghost, mp);
}

void GhostMgr::UpdataLastAttackEid(std::int32_t eid, std::int32_t tar_eid) {
    if (Ghost* ghost = GetGhost(eid)) ghost->SetLastAttack(tar_eid);
}

void GhostMgr::UpdateGhostRealHpById(std::int32_t id, std::int64_t hp) {
    if (Ghost* ghost = GetGhost(id)) BasicInfoFacade::SetRealHp(ghost, hp);
}

void GhostMgr::UpdateGhostHpByID(std::int32_t id, std::int16_t hitType, float damage,
                                 std::int32_t sid, std::int32_t skillid) {
    if (Ghost* ghost = GetGhost(id)) ghost->OnGhostAccurateHitShow(hitType, damage, sid, skillid);
}

void GhostMgr::UpdateGhostMaxHpById(std::int32_t id, std::int64_t maxhp, std::int64_t hp) {
    Ghost* ghost = GetGhost(id);
    if (ghost == nullptr) return;
    BasicInfoFacade::SetMaxHp(ghost, maxhp);
    BasicInfoFacade::SetRealHpChangeWithOper(ghost, hp);
}

void GhostMgr::UpdateGhostMaxMpById(std::int32_t id, std::int32_t maxmp, std::int32_t mp) {
    Ghost* ghost = GetGhost(id);
    if (ghost == nullptr) return;
    BasicInfoFacade::SetRealMp(ghost, mp);
    BasicInfoFacade::SetMaxMp(ghost, maxmp);
}

// ---- styles of damage numbers ----

void GhostMgr::SetFlyNumberInfo(std::int32_t srcGhostType, std::int32_t tarGhostType,
                                std::int32_t attackType, std::int32_t flynumberType) {
    constexpr std::int32_t kAll = -1;
    if (srcGhostType != kAll && tarGhostType != kAll && attackType != kAll) {
        numberStyles_[{srcGhostType, tarGhostType, attackType}] = flynumberType;
        return;
    }
    std::erase_if(numberStyles_, [&](const auto& rule) {
        const auto& [source, target, attack] = rule.first;
        if (srcGhostType == kAll) return true;
        return source == srcGhostType && (tarGhostType == kAll || target == tarGhostType);
    });
}

std::int32_t GhostMgr::GetFlyNumberInfo(std::int32_t srcGhostType, std::int32_t tarGhostType,
                                        std::int32_t attackType) const {
    const auto found = numberStyles_.find({srcGhostType, tarGhostType, attackType});
    return found != numberStyles_.end() ? found->second : -1;
}

}  // namespace game
