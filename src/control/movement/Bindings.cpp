#include "control/movement/Bindings.h"

#include "actor/Ghost.h"
#include "control/movement/Movement.h"
#include "control/movement/MovementFacade.h"
#include "control/movement/SeekerTargetComponent.h"
#include "control/movement/SeekerTargetFacade.h"
#include "engine/lua/Describe.h"

namespace game {

using engine::Describe;

namespace {

constexpr int kLocalPlayerEid = -1;

template <class R, class... A>
using Overload = R (*)(A...);

}  // namespace

void DescribeControlMovement() {
    Describe<MovementFacade>("MovementFacade")
        .Static<&MovementFacade::CheckGhostCanMoveState>("CheckGhostCanMoveState", kLocalPlayerEid)
        .Static<&MovementFacade::SetGhostCanMoveState>("SetGhostCanMoveState", kLocalPlayerEid)
        .Static<&MovementFacade::CheckGhostCurInManualOrChangeTo>("CheckGhostCurInManualOrChangeTo",
                                                                  kLocalPlayerEid)
        .Static<&MovementFacade::GetGhostMoveSpeed>("GetGhostMoveSpeed", kLocalPlayerEid)
        .Static<Overload<void, int>{&MovementFacade::ClearFollowPath}>("ClearFollowPath",
                                                                       kLocalPlayerEid)
        .Static<Overload<void, Ghost*, bool>{&MovementFacade::ClearFollowPath}>("ClearFollowPath")
        .Static<Overload<bool, Ghost*>{&MovementFacade::SearchPathState}>("SearchPathState")
        .Static<Overload<bool, Ghost*>{&MovementFacade::HasPathPoint}>("HasPathPoint")
        .Static<Overload<bool, Ghost*>{&MovementFacade::CurInMoving}>("CurInMoving")
        .Static<&MovementFacade::StartAutoMoveTo>("StartAutoMoveTo")
        .Static<&MovementFacade::LookAtPos>("LookAtPos")
        .Static<&MovementFacade::CheckCanMoveArrive>("CheckCanMoveArrive");
    Describe<SeekerTargetFacade>("SeekerTargetFacade")
        .Static<&SeekerTargetFacade::SetTargetPoint>("SetTargetPoint")
        .Static<&SeekerTargetFacade::CheckCurInMove>("CheckCurInMove");
    Describe<Movement>("Movement").Extends<GhostComp>();
    Describe<SeekerTargetComponent>("SeekerTargetComponent").Extends<GhostComp>();
}

}  // namespace game
