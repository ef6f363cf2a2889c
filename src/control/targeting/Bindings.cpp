#include "control/targeting/Bindings.h"

#include "actor/GhostBase.h"
#include "control/targeting/AutoSelectTarget.h"
#include "control/targeting/AutoSelectTargetFacade.h"
#include "control/targeting/TargetJudgeTool.h"
#include "engine/lua/Describe.h"

namespace game {

using engine::Describe;

void DescribeControlTargeting() {
    Describe<TargetJudgeTool>("TargetJudgeTool")
        .StaticProperty<&TargetJudgeTool::Instance>("Instance")
        .Property<&TargetJudgeTool::player>("player")
        .Method<&TargetJudgeTool::OnPressSceneGetGhost>("OnPressSceneGetGhost")
        .Method<&TargetJudgeTool::PressTarget>("PressTarget")
        .Method<&TargetJudgeTool::PressTargetByGhost>("PressTargetByGhost")
        .Method<&TargetJudgeTool::ClickPointFollowPath>("ClickPointFollowPath")
        .Method<&TargetJudgeTool::CanAttack>("CanAttack")
        .Method<&TargetJudgeTool::IsCheckSelect>("IsCheckSelect")
        .Method<&TargetJudgeTool::CheckDistance>("CheckDistance")
        .Method<&TargetJudgeTool::CheckClickUI>("CheckClickUI");
    Describe<AutoSelectTargetFacade>("AutoSelectTargetFacade")
        .Static<&AutoSelectTargetFacade::SetTarget>("SetTarget")
        .Static<&AutoSelectTargetFacade::ChangeTarget>("ChangeTarget")
        .Static<&AutoSelectTargetFacade::SetNearestTarget>("SetNearestTarget")
        .Static<&AutoSelectTargetFacade::NeedFindNewTarget>("NeedFindNewTarget")
        .Static<&AutoSelectTargetFacade::CheckOtherTargetAutoSel>("CheckOtherTargetAutoSel");
    Describe<AutoSelectTarget>("AutoSelectTarget")
        .Extends<GhostComp>()
        .Method<&AutoSelectTarget::CheckOtherTargetAutoSel>("CheckOtherTargetAutoSel");
}

}  // namespace game
