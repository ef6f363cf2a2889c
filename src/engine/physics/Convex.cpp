#include "engine/physics/Convex.h"

#include <BulletCollision/CollisionShapes/btConvexPointCloudShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <limits>
#include <utility>

namespace engine {

bool ConvexTouch(std::span<const Vector3> a, std::span<const Vector3> b) {
    // Near the origin, where numbers are finest.
    const Vector3 origin = a[0];
    std::array<btVector3, 8> points[2];
    std::size_t count[2] = {0, 0};
    for (const Vector3& point : a) {
        points[0][count[0]++] = {point.x - origin.x, point.y - origin.y, point.z - origin.z};
    }
    for (const Vector3& point : b) {
        points[1][count[1]++] = {point.x - origin.x, point.y - origin.y, point.z - origin.z};
    }
    const btVector3 scale(1, 1, 1);
    const btConvexPointCloudShape first(points[0].data(), static_cast<int>(count[0]), scale, false);
    const btConvexPointCloudShape second(points[1].data(), static_cast<int>(count[1]), scale,
                                         false);
    const btTransform& here = btTransform::getIdentity();
    btGjkEpaSolver2::sResults result;
    return !btGjkEpaSolver2::Distance(&first, here, &second, here, btVector3(1, 0, 0), result);
}

std::optional<RaySpan> SpanInBox(const Ray& ray, const Bounds& box) {
    const Vector3 min = box.Min() - ray.origin;
    const Vector3 max = box.Max() - ray.origin;
    constexpr float kFar = std::numeric_limits<float>::infinity();
    RaySpan span{-kFar, kFar, 0};
    for (int axis = 0; axis < 3; ++axis) {
        if (ray.direction[axis] == 0) {
            if (min[axis] > 0 || max[axis] < 0) return std::nullopt;
            continue;
        }
        float in = min[axis] / ray.direction[axis];
        float out = max[axis] / ray.direction[axis];
        if (in > out) std::swap(in, out);
        if (in > span.begin) span = {in, span.end, axis};
        span.end = std::min(span.end, out);
    }
    if (!(span.begin <= span.end)) return std::nullopt;
    return span;
}

}  // namespace engine
