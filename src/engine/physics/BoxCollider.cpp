#include "engine/physics/BoxCollider.h"

#include <glm/common.hpp>

#include "engine/physics/Convex.h"

namespace engine {

void BoxCollider::SetCenter(Vector3 center) {
    center_ = center;
    MarkChanged();
}

void BoxCollider::SetSize(Vector3 size) {
    size_ = size;
    MarkChanged();
}

Bounds BoxCollider::LocalBounds() const { return {center_, glm::abs(size_) / 2.0f}; }

std::optional<Collider::Entry> BoxCollider::Meet(const Ray& ray, float length) const {
    const auto span = SpanInBox(ray, LocalBounds());
    if (!span || span->begin < 0 || span->begin > length) return std::nullopt;
    Entry entry{span->begin, Vector3(0)};
    entry.normal[span->axis] = ray.direction[span->axis] > 0 ? -1 : 1;
    return entry;
}

bool BoxCollider::Touches(const Corners& box) const {
    return ConvexTouch(LocalBounds().Corners(), box);
}

}  // namespace engine
