#include "control/targeting/AutoSelectTargetFacade.h"

#include "actor/Ghost.h"
#include "control/targeting/AutoSelectTarget.h"
#include "script/queries/Query.h"

namespace game {

namespace {

AutoSelectTarget* SelectorOf(const Ghost* ghost) {
    return ghost != nullptr ? ghost->GetComp<AutoSelectTarget>() : nullptr;
}

}  // namespace

void AutoSelectTargetFacade::SetTarget(Ghost* ghost, engine::SceneObject* target) {
    if (AutoSelectTarget* selector = SelectorOf(ghost)) selector->SetTarget(target);
}

void AutoSelectTargetFacade::ChangeTarget(Ghost* ghost) {
    if (AutoSelectTarget* selector = SelectorOf(ghost)) selector->TabSelectGhost();
}

void AutoSelectTargetFacade::SetNearestTarget(Ghost* ghost) {
    if (AutoSelectTarget* selector = SelectorOf(ghost)) selector->SetNearestTarget();
}

bool AutoSelectTargetFacade::NeedFindNewTarget(Ghost* ghost) {
    AutoSelectTarget* selector = SelectorOf(ghost);
    return selector != nullptr && selector->NeedFindNewTarget();
}

bool AutoSelectTargetFacade::CheckOtherTargetAutoSel(Ghost* ghost) {
    return ghost != nullptr && QueryBool("CheckTargetAutoSel", ghost->EID);
}

}  // namespace game
