/*
 * Takes the six planes of a view from its matrix and tests boxes against them.
 */
#include "engine/draw/frame/Frustum.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

namespace engine {

Frustum::Frustum(const Matrix4& worldToClip) {
    const Matrix4 rows = glm::transpose(worldToClip);
    for (int axis = 0; axis < 3; ++axis) {
        // Clip space holds what has -w <= x <= w, so w + x and w - x are both at least 0 inside; y
        // and z work alike.
        planes_[static_cast<std::size_t>(2 * axis)] = rows[3] + rows[axis];
        planes_[static_cast<std::size_t>(2 * axis + 1)] = rows[3] - rows[axis];
    }
}

bool Frustum::Touches(const Bounds& box) const {
    return std::ranges::all_of(planes_, [&](const Vector4& plane) {
        const Vector3 normal(plane);
        // The second product is how far the box reaches along the normal. Neither side needs a
        // normal of length 1, as both scale with it.
        return glm::dot(normal, box.center) + glm::dot(glm::abs(normal), box.extents) >= -plane.w;
    });
}

}  // namespace engine
