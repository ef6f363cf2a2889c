/*
 * Classifies skills by the searcher type in their data, and positions by ranges whose bounds the
 * scripts supply.
 */
#include "combat/skills/SkillProp.h"

#include "combat/skills/SkillDataSheet.h"

namespace game {

int SkillProp::SearcherType(int skillId) {
    return SkillDataSheet::GetIntValue(skillId, "onGetSkillSearcherTypeData");
}

bool SkillProp::NeedsTarget(int skillId) {
    return SearcherType(skillId) == Skill_Single || IsLightning(skillId);
}

bool SkillProp::IsLightning(int skillId) {
    return SearcherType(skillId) == FuncIdDefine::SP_Skill_Lightning;
}

bool SkillProp::IsBasePosition(int position) {
    return (position >= FuncIdDefine::SP_skillPositionType_base1 &&
            position <= FuncIdDefine::SP_skillPositionType_base3) ||
           (position >= FuncIdDefine::SP_skillPositionType_transform_base1 &&
            position <= transform_base3);
}

// Unlike the base ranges, these are open at the top: `end` and `transform_end` are the first
// positions that no longer count.
bool SkillProp::IsRolePosition(int position) {
    return (position >= role1 && position < end) ||
           (position >= transform_role1 && position < transform_end);
}

}  // namespace game
