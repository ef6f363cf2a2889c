#pragma once

#include "control/movement/states/MovementState.h"
#include "engine/base/Math.h"

namespace game {

/// Walking a found path, waypoint by waypoint.
class SeekerState final : public MovementState {
public:
    explicit SeekerState(Movement& movement) : MovementState(StateID::FollowPath, movement) {}

    void DoBeforeLeaving() override;
    void Reason() override;
    void Act() override;

private:
    /// Returns the next waypoint that is not reached yet; null at the end of the path.
    const engine::Vector3* NextWaypoint();
    void StepTo(engine::Vector3 waypoint);
};

}  // namespace game
