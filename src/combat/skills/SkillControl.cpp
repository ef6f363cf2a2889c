#include "combat/skills/SkillControl.h"

#include <algorithm>

#include "actor/Ghost.h"
#include "actor/bridge/ExtFacade.h"
#include "combat/skills/CombatFacade.h"
#include "combat/skills/CombatSystem.h"
#include "combat/skills/SkillDataSheet.h"
#include "combat/skills/SkillImp.h"
#include "combat/skills/SkillManager.h"
#include "combat/skills/SkillProp.h"
#include "core/util/Debuger.h"
#include "script/queries/Query.h"

namespace game {

SkillControl::SkillControl() = default;
SkillControl::~SkillControl() = default;

SkillControl::UseSkillType SkillControl::GetTypeById(int sid) {
    if (SkillProp::NeedsTarget(sid)) return UseSkillType::NeedTarget;
    const int type = SkillProp::SearcherType(sid);
    if (type == SkillProp::Skill_FrontCircular || type == SkillProp::Skill_Sector ||
        type == SkillProp::Skill_Rectangle || type == SkillProp::Skill_RectangleAndArea ||
        type == SkillProp::Skill_Around) {
        return UseSkillType::NeedPosition;
    }
    if (type == SkillProp::Skill_Area || type == SkillProp::Skill_SelfCircular ||
        type == SkillProp::Skill_Self) {
        const bool isForAllies =
            SkillDataSheet::GetIntValue(sid, "onGetSkillIsTargetAlliesTypeData") != 0;
        return isForAllies ? UseSkillType::NoNeed : UseSkillType::NeedPosition;
    }
    return UseSkillType::Null;
}

void SkillControl::Update() {
    // By index: what a cast's end sets off may start the next one.
    for (std::size_t i = 0; i < running_.size(); ++i) {
        if (running_[i]->InUse) running_[i]->OnUpdate();
    }
    std::erase_if(running_, [](const SkillImp* cast) { return !cast->InUse; });
}

void SkillControl::Dispose() {
    for (SkillImp* cast : std::vector(running_)) {
        if (cast->InUse) cast->Dispose();
    }
}

bool SkillControl::CheckSkillCanUse(Ghost* ghost, int sid, bool isForce) {
    if (ghost == nullptr || !SkillManager::Instance().CheckSkillCoolDown(sid)) return false;
    const auto answer = Query("CheckSkillCanUse", ghost->EID, sid, isForce);
    if (answer && !answer->GetBool(0)) return false;

    const UseSkillType type = GetTypeById(sid);
    if (type == UseSkillType::NoNeed || type == UseSkillType::Null) return true;
    // Without a target an area skill goes off ahead of the caster.
    if (ghost->m_Target() == nullptr) return type == UseSkillType::NeedPosition;
    CombatSystem* combat = ghost->m_combatSystem.get();
    if (CombatFacade::IsAttackRange(combat, sid)) return true;
    CombatFacade::SetPreUseSkill(combat, sid);
    return false;
}

void SkillControl::UseSkill(Ghost* owner, int sid) {
    if (owner == nullptr) return;
    SkillImp* cast = GetImpTypeBySid(sid);
    if (cast == nullptr) return;
    if (std::find(running_.begin(), running_.end(), cast) == running_.end()) {
        running_.push_back(cast);
    }
    cast->InitSkill(owner, sid);
    ExtFacade::Instance().onGhostActionChanged(owner, GhostActionType::Attack);
}

SkillImp* SkillControl::GetImpTypeBySid(int sid) {
    const UseSkillType type = GetTypeById(sid);
    std::vector<SkillImp*>& pool = free_[type];
    SkillImp* cast = nullptr;
    if (!pool.empty()) {
        cast = pool.front();
        pool.erase(pool.begin());
    } else if (auto made = SkillImp::GetImp(type)) {
        cast = all_.emplace_back(std::move(made)).get();
    } else {
        Debuger::LogErrorFormat("无法根据sid:{0} 创建技能实现", sid);
        return nullptr;
    }
    cast->InUse = true;
    return cast;
}

void SkillControl::OnDisposeImp(SkillImp* imp) {
    if (imp == nullptr || !imp->InUse) return;
    imp->InUse = false;
    free_[imp->CurSkillType].push_back(imp);
}

}  // namespace game
