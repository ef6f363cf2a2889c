#pragma once

#include <optional>
#include <span>

#include "engine/draw/Camera.h"
#include "engine/draw/assets/Mesh.h"

namespace engine {

/// Whether two convex bodies, each given by its corners, have a point in common.
bool ConvexTouch(std::span<const Vector3> a, std::span<const Vector3> b);

/// Where a ray is inside a box, in lengths of its direction.
struct RaySpan {
    float begin;
    float end;
    int axis;  // of the side where it comes in
};
std::optional<RaySpan> SpanInBox(const Ray& ray, const Bounds& box);

}  // namespace engine
