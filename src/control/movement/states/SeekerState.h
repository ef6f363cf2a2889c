#pragma once

#include <optional>

#include "control/movement/states/MovementState.h"
#include "engine/base/Math.h"

namespace game {

class GameMapManager;

/// Walking a found path, waypoint by waypoint.
class SeekerState final : public MovementState {
public:
    explicit SeekerState(Movement& movement) : MovementState(StateID::FollowPath, movement) {}

    void DoBeforeLeaving() override;
    void Reason() override;
    void Act() override;

private:
    /// Returns the next waypoint that is not reached yet; nothing at the end of the path.
    std::optional<engine::Vector3> NextWaypoint();
    void StepTo(engine::Vector3 waypoint, const GameMapManager& map);
};

}  // namespace game
