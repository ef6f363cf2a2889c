#pragma once

#include "script/queries/FuncIdDefine.h"

namespace game {

/// The scripts' numbers for kinds of skills and for positions on the skill bar, beyond those of
/// `FuncIdDefine`, and the ranges that the positions form.
class SkillProp {
public:
    /// How a skill finds its targets; one of the `Skill_...` numbers.
    static int SearcherType(int skillId);
    /// A single-target or lightning skill, which cannot be cast without a target.
    static bool NeedsTarget(int skillId);
    static bool IsLightning(int skillId);

    // Each of these holds for the bar of the transformed player, too.
    /// A step of the base attack.
    static bool IsBasePosition(int position);
    /// One of the character's own skills.
    static bool IsRolePosition(int position);

    static inline FuncId Skill_Single{"SkillProp.Skill_Single"};
    static inline FuncId Skill_FrontCircular{"SkillProp.Skill_FrontCircular"};
    static inline FuncId Skill_Sector{"SkillProp.Skill_Sector"};
    static inline FuncId Skill_Rectangle{"SkillProp.Skill_Rectangle"};
    static inline FuncId Skill_RectangleAndArea{"SkillProp.Skill_RectangleAndArea"};
    static inline FuncId Skill_Around{"SkillProp.Skill_Around"};
    static inline FuncId Skill_Area{"SkillProp.Skill_Area"};
    static inline FuncId Skill_SelfCircular{"SkillProp.Skill_SelfCircular"};
    static inline FuncId Skill_Self{"SkillProp.Skill_Self"};

    static inline FuncId role1{"SkillProp.skillPositionType_role1"};
    static inline FuncId role10{"SkillProp.skillPositionType_role10"};
    static inline FuncId role14{"SkillProp.skillPositionType_role14"};
    static inline FuncId end{"SkillProp.skillPositionType_end"};
    static inline FuncId fly{"SkillProp.skillPositionType_fly"};
    static inline FuncId transform{"SkillProp.skillPositionType_transform"};
    static inline FuncId transform_base3{"SkillProp.skillPositionType_transform_base3"};
    static inline FuncId transform_role1{"SkillProp.skillPositionType_transform_role1"};
    static inline FuncId transform_role3{"SkillProp.skillPositionType_transform_role3"};
    static inline FuncId transform_end{"SkillProp.skillPositionType_transform_end"};
};

}  // namespace game
