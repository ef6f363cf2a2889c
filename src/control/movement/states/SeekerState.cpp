#include "control/movement/states/SeekerState.h"

#include "combat/auto/AutoBattleMgr.h"
#include "control/movement/GroundPlane.h"
#include "control/movement/Movement.h"
#include "control/movement/MovementFacade.h"
#include "control/player/PlayerMoveControl.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "engine/base/Time.h"
#include "world/map/GameMapManager.h"

namespace game {

using engine::Vector3;

void SeekerState::DoBeforeLeaving() {
    if (!HasPath()) movement_.ClearFollowPath();
    movement_.SetSeekerEffect(Vector3(0));
    movement_.mVariables.mMoveForward = Vector3(0);
}

void SeekerState::Reason() {
    if (!IsSteered() && HasPath()) return;
    Perform(IsSteered() ? Transition::Manual : Transition::Static);
    SendFindRoadOver();
}

void SeekerState::Act() {
    AutoBattleMgr& autoBattle = AutoBattleMgr::Instance();
    if (autoBattle.AutoBattleState() && !autoBattle.CanAutoOperation()) {
        autoBattle.ChangeAutoBattleManualState(true);
    }
    if (!HasPath()) return;

    const std::optional<Vector3> waypoint = NextWaypoint();
    if (!waypoint) {
        movement_.mVariables.mMoveForward = Vector3(0);
        movement_.ClearFollowPath();
        EventConnLua::Instance().SendEvent(EventNameDefine::EVENT_PLAYER_SEEKER_END);
        return;
    }
    const GameMapManager* map = GameMapManager::Instance();
    if (map == nullptr || !map->mLoadMapFinish) return;
    movement_.ChangedToRunAnim();
    StepTo(*waypoint, *map);
}

std::optional<Vector3> SeekerState::NextWaypoint() {
    MovementVariables& variables = movement_.mVariables;
    const std::vector<Vector3>& points = *variables.Path;
    const Vector3 position = Player().GetTransform().Position();
    const auto isReached = [&](Vector3 point) {
        return GroundDistance(position, point) <= MovementVariables::SeekerEndLength;
    };
    if (points.empty() || isReached(points.back())) return std::nullopt;
    // Reached waypoints cost no frame: a halt at each of them would show as a stutter.
    std::size_t& index = variables.currentWaypoint;
    while (index < points.size() && isReached(points[index])) ++index;
    if (index >= points.size()) return std::nullopt;
    return points[index];
}

void SeekerState::StepTo(Vector3 waypoint, const GameMapManager& map) {
    MovementVariables& variables = movement_.mVariables;
    engine::Transform& body = Player().GetTransform();
    const Vector3 position = body.Position();

    movement_.LookAtPos(waypoint);
    variables.mMoveForward = body.Forward();
    const Vector3 next = position + engine::Normalized(waypoint - position) *
                                        (engine::Time::Frame() * variables.MoveSpeed);
    if (map.SampleHeightEx(next.x, next.z)) return;
    const Vector3 goal =
        GroundDistance(position, waypoint) < GroundDistance(position, next) ? waypoint : next;
    if (map.SampleHeightInterpolation(goal.x, goal.z) == GameMapManager::AirWallHeight) {
        MovementFacade::ClearFollowPath(&Player(), /*full=*/false);
    } else {
        body.SetPosition(goal);
    }
}

}  // namespace game
