#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "control/movement/states/FSMSystem.h"
#include "engine/base/Math.h"

namespace game {

/// What `Movement` shares with its states and its facade.
struct MovementVariables {
    /// A waypoint counts as reached within this distance on the ground plane.
    static constexpr float SeekerEndLength = 0.25f;

    bool CurInManualOrChangeTo() const {
        return ManualDir.x * ManualDir.x + ManualDir.y * ManualDir.y + ManualDir.z * ManualDir.z >=
               1e-10f;
    }

    std::unique_ptr<FSMSystem> moveSystem;

    /// The waypoints of the path that is walked.
    std::optional<std::vector<engine::Vector3>> Path;
    std::size_t currentWaypoint = 0;
    /// False from a path request until it is settled, through the leap portals too.
    bool SearchPathComplete = true;

    /// The joystick's direction on the screen, x right and y up.
    engine::Vector3 ManualDir{0};
    /// World units per second.
    float MoveSpeed = 0;
    /// The direction of travel in the world; zero while standing.
    engine::Vector3 mMoveForward{0};
    /// The yaw that the body turns towards.
    float mTurnEndAngle = 0;

    /// The server position of the last stop or placement. No stop is reported for it.
    engine::Vector2 oldPos{0};
    /// The last direction reported, in steps of 10 degrees.
    std::int16_t nOldDir = 0;
};

}  // namespace game
