#pragma once

#include "engine/base/Math.h"

namespace game {

/// The squared distance in x and z alone, by which the scene culls.
inline float FlatDistanceSquared(engine::Vector3 a, engine::Vector3 b) {
    const float dx = a.x - b.x;
    const float dz = a.z - b.z;
    return dx * dx + dz * dz;
}

constexpr float Squared(float value) { return value * value; }

}  // namespace game
