#pragma once

#include <cmath>
#include <glm/trigonometric.hpp>

#include "engine/base/Math.h"

// Distances and directions seen from above, where heights do not count.
namespace game {

inline float GroundDistance(engine::Vector3 a, engine::Vector3 b) {
    return std::hypot(a.x - b.x, a.z - b.z);
}

/// Returns degrees clockwise from +z, from 0 up to 360.
inline float YawOf(engine::Vector3 direction) {
    const float yaw = glm::degrees(std::atan2(direction.x, direction.z));
    return yaw < 0 ? yaw + 360 : yaw;
}

inline engine::Quaternion YawRotation(float yaw) { return engine::EulerRotation({0, yaw, 0}); }

}  // namespace game
