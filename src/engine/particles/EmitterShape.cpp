#include "engine/particles/EmitterShape.h"

#include <cmath>
#include <glm/trigonometric.hpp>
#include <numbers>

#include "engine/base/Random.h"

namespace engine {

namespace {

/// The direction that is `level` on the ground and has the height `y`.
Vector3 Raised(Vector3 level, float y) { return level * std::sqrt(1 - y * y) + kUp * y; }

}  // namespace

EmitterShape::Birth EmitterShape::Sample(Random& random) const {
    if (kind == Kind::Box) {
        const Vector3 place{random.Unit(), random.Unit(), random.Unit()};
        return {(place - 0.5f) * size, kUp};
    }
    const float turn = random.Range(0.0f, 2 * std::numbers::pi_v<float>);
    const Vector3 level(std::sin(turn), 0, std::cos(turn));
    // The roots spread the particles evenly over the area, or the volume.
    if (kind == Kind::Cone || kind == Kind::Circle) {
        const float reach = std::sqrt(random.Range(innerRadius * innerRadius, radius * radius));
        if (kind == Kind::Circle) return {level * reach, level};
        return {level * reach, Raised(level, random.Range(std::cos(glm::radians(angle)), 1.0f))};
    }
    const float reach =
        std::cbrt(random.Range(innerRadius * innerRadius * innerRadius, radius * radius * radius));
    const Vector3 direction = Raised(level, random.Range(kind == Kind::Sphere ? -1.0f : 0, 1.0f));
    return {direction * reach, direction};
}

}  // namespace engine
