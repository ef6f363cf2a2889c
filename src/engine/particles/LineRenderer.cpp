/*
 * Turns the points of a line into ribbon sections in world space, each with its share of the whole
 * length, for AddRibbon to draw.
 */
#include "engine/particles/LineRenderer.h"

#include <glm/geometric.hpp>

#include "engine/scene/Transform.h"

namespace engine {

Bounds LineRenderer::WorldBounds() const {
    const Bounds points = Bounds::Around(positions);
    return Widened(useWorldSpace ? points : points.Transformed(GetTransform().LocalToWorld()));
}

void LineRenderer::Draw(DrawList& list) {
    sections_.clear();
    float length = 0;
    for (const Vector3& given : positions) {
        const Vector3 position = useWorldSpace ? given : GetTransform().ToWorld(given);
        if (!sections_.empty()) length += glm::distance(sections_.back().position, position);
        sections_.push_back({position, Vector3(0), length});
    }
    // Without two distinct points there is no length to divide by; the negated test also catches
    // NaN.
    if (!(length > 0)) return;
    for (Section& section : sections_) section.along /= length;
    AddRibbon(list, sections_);
}

}  // namespace engine
