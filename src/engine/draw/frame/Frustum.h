#pragma once

#include <array>

#include "engine/base/Math.h"
#include "engine/draw/assets/Mesh.h"

namespace engine {

/// The part of space that a view shows.
class Frustum {
public:
    explicit Frustum(const Matrix4& worldToClip);

    /// False only for what is surely outside.
    bool Touches(const Bounds& box) const;

private:
    std::array<Vector4, 6> planes_;  // their fronts point inwards
};

}  // namespace engine
