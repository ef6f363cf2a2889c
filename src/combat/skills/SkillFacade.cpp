#include "combat/skills/SkillFacade.h"

#include "actor/Ghost.h"
#include "control/player/PlayerActionTrigger.h"
#include "script/queries/FuncIdDefine.h"

namespace game {

void SkillFacade::UseSkill(Ghost* ghost, int skill_id) {
    SkillControl::Instance().UseSkill(ghost, skill_id);
}

bool SkillFacade::CheckSkillCanUse(Ghost* ghost, int sid, bool isForca) {
    return SkillControl::Instance().CheckSkillCanUse(ghost, sid, isForca);
}

SkillControl::UseSkillType SkillFacade::GetSkillUseTypeBySid(SkillControl*, int skillid) {
    return SkillControl::GetTypeById(skillid);
}

float SkillFacade::GetAttackSpeed(Ghost* ghost, int) {
    if (ghost == nullptr) return 0;
    const std::int64_t speed = ghost->GetEntityProp(FuncIdDefine::EP_attr_attack_speed);
    // 0 was never sent. At that speed no clip would end.
    return speed > 0 ? static_cast<float>(speed) / 10000 : 1;
}

void SkillFacade::SetTriggerInfo(Ghost* ghost, int skillID) {
    if (auto* trigger = PlayerActionTrigger::Of(ghost)) {
        trigger->SetSidAndSkillID(ghost->EID, skillID);
    }
}

void SkillFacade::ResetOnlinkFlag(Ghost* ghost) {
    if (auto* trigger = PlayerActionTrigger::Of(ghost)) trigger->ResetFlags();
}

void SkillFacade::OnLink(Ghost* ghost) {
    if (auto* trigger = PlayerActionTrigger::Of(ghost)) trigger->OnLink();
}

void SkillFacade::OnDispose(SkillImp* imp) { SkillControl::Instance().OnDisposeImp(imp); }

}  // namespace game
