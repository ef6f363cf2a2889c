/*
 * Gives callers that hold only a pointer to a `CombatSystem` or a `Ghost` access to the combat
 * state without testing for null themselves. A setter without its object does nothing, and a
 * getter answers 0, false or -1. `IsAttached` also asks for the ghost behind the combat system,
 * since several functions go on to use it. Two further checks compare the levels of two players,
 * and agree through `DoLevelsCount` on when levels matter at all.
 */
#include "combat/skills/CombatFacade.h"

#include <cstdlib>

#include "actor/BasicInfoFacade.h"
#include "actor/Ghost.h"
#include "combat/skills/CombatSystem.h"
#include "script/queries/Query.h"
#include "world/map/ClientAndServerCoordinateConverter.h"

namespace game {

namespace {

// The limit itself is allowed: levels 300 and 101 may fight, 301 and 101 may not.
constexpr int kLargestLevelGap = 199;
constexpr int kFirstUnprotectedLevel = 90;

bool IsAttached(const CombatSystem* combat) {
    return combat != nullptr && combat->Ghost() != nullptr;
}

CombatSystem* CombatOf(const Ghost* ghost) {
    return ghost != nullptr ? ghost->m_combatSystem.get() : nullptr;
}

/// Levels count between two players, unless the scene forces them to fight.
bool DoLevelsCount(const Ghost& attacker, const Ghost& target) {
    return attacker.GhostType == GhostType::GHOST_TYPE_PLAYER &&
           target.GhostType == GhostType::GHOST_TYPE_PLAYER &&
           attacker.GetEntityPropByName("EntityProp.sceneForcePkMode") == 0;
}

}  // namespace

std::int16_t CombatFacade::GetAttackLinkNumber(CombatSystem* combat) {
    return IsAttached(combat) ? combat->attackLinkNumber : std::int16_t{0};
}

void CombatFacade::SetAttackLinkNumber(CombatSystem* combat) {
    if (IsAttached(combat)) combat->attackLinkNumber = combat->CreateAttackLinkNumber();
}

float CombatFacade::GetProtectTime(CombatSystem* combat) {
    return IsAttached(combat) ? combat->skillProtectTime : 0;
}

void CombatFacade::SetProtectTime(CombatSystem* combat, float time) {
    if (IsAttached(combat)) combat->skillProtectTime = time;
}

void CombatFacade::LookAtTarget(CombatSystem* combat) {
    if (IsAttached(combat)) combat->Ghost()->LookAtTarget();
}

float CombatFacade::GetSkillDistance(CombatSystem* contol, int skillid) {
    const Ghost* target = IsAttached(contol) ? contol->Ghost()->m_Target() : nullptr;
    // Without a target the scripts are still asked, with 0 as its kind. Their answer is in cells,
    // so 3 becomes 3 * `kUnitsPerCell`; no answer gives 0.
    const int targetKind = target != nullptr ? target->GetStaticID() : 0;
    const auto answer = Query("onGetSkillDisAndMonsDis", skillid, targetKind);
    return answer ? answer->GetFloat(0) * kUnitsPerCell : 0;
}

bool CombatFacade::IsAttackRange(CombatSystem* combat, int skillid) {
    return combat != nullptr && combat->IsAttackRange(skillid);
}

void CombatFacade::SetPreUseSkill(CombatSystem* combat, std::optional<int> skill) {
    if (!IsAttached(combat) || !BasicInfoFacade::CheckIsAlive(combat->Ghost())) return;
    // Clearing the skill works during manual movement as well, while setting one is ignored then.
    // For a ghost that is not alive both are ignored.
    if (!skill || combat->Ghost()->GetMovementType() != MovementType::MANUAL) {
        combat->SetCurUseSkill(skill);
    }
}

// -1 stands for no skill as well as for no combat system, so a caller cannot tell them apart.
int CombatFacade::GetPreUseSkill(CombatSystem* combat) {
    return IsAttached(combat) ? combat->curUseSkill().value_or(-1) : -1;
}

void CombatFacade::ClearAttackState(CombatSystem* combat) {
    if (IsAttached(combat)) combat->ClearAttackState();
}

void CombatFacade::SetSendUseSkillSid(Ghost* ghost, std::optional<int> skill) {
    if (CombatSystem* combat = CombatOf(ghost)) combat->SetSendUseSkillSid(skill);
}

bool CombatFacade::SkillSendChecker(Ghost* ghost) {
    const CombatSystem* combat = CombatOf(ghost);
    return combat != nullptr && combat->SkillSendChecker(0);
}

void CombatFacade::ClearUseSkillSid(Ghost* ghost) {
    if (CombatSystem* combat = CombatOf(ghost)) combat->ClearUseSkillSid();
}

bool CombatFacade::CheckLevelCanAttack(Ghost* ghost, Ghost* target) {
    if (ghost == nullptr || target == nullptr) return false;
    return !DoLevelsCount(*ghost, *target) ||
           std::abs(ghost->Level() - target->Level()) <= kLargestLevelGap;
}

// Gives -1 when the attacker is below level 90, 1 when only the target is, and 0 otherwise. The
// attacker is tested first: 89 against 50 gives -1, 90 against 89 gives 1.
int CombatFacade::CheckHasRookie(Ghost* ghost, Ghost* target) {
    if (ghost == nullptr || target == nullptr || !DoLevelsCount(*ghost, *target)) return 0;
    if (ghost->Level() < kFirstUnprotectedLevel) return -1;
    return target->Level() < kFirstUnprotectedLevel ? 1 : 0;
}

void CombatFacade::SetSeekerTargetInfo(Ghost* ghost, int eid) {
    if (CombatSystem* combat = CombatOf(ghost)) combat->SetSeekerTarget(eid);
}

int CombatFacade::GetSeekerTargetInfo(Ghost* ghost) {
    const CombatSystem* combat = CombatOf(ghost);
    return combat != nullptr ? combat->SeekerTarget() : -1;
}

}  // namespace game
