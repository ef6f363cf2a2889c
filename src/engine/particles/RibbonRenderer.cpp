/*
 * Turns a row of sections into a triangle strip, with two vertices per section on opposite sides
 * of its position. `Widened` grows the bounds of the points by the same widths, so that culling by
 * them covers the band and not just its middle line.
 */
#include "engine/particles/RibbonRenderer.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/draw/frame/DrawList.h"
#include "engine/scene/Transform.h"

namespace engine {

float RibbonRenderer::WidthScale() const {
    return widthMultiplier * glm::length(Vector3(GetTransform().LocalToWorld()[1]));
}

Bounds RibbonRenderer::Widened(Bounds points) const {
    float growth = 1;
    for (const auto& key : widthOverLength.Keys()) growth = std::max(growth, key.value);
    // Half the width, as the points run along the middle: a width of 2 with a key of 1.5 adds 1.5
    // at scale 1.
    points.extents += std::max(startWidth, endWidth) * growth * WidthScale() / 2;
    return points;
}

void RibbonRenderer::AddRibbon(DrawList& list, std::span<const Section> sections) const {
    if (sections.size() < 2) return;
    auto writer = list.AddDynamic(SharedMaterial());
    if (!writer) return;
    const float scale = WidthScale();
    PackedVertex* vertex = writer->Strip(sections.size()).data();
    for (std::size_t i = 0; i < sections.size(); ++i) {
        auto [position, across, along] = sections[i];
        // Square to both the view and the ribbon's direction, taken between the two neighbours, or
        // from the one there is at an end.
        if (across == Vector3(0)) {
            const Vector3 direction = sections[std::min(i + 1, sections.size() - 1)].position -
                                      sections[i > 0 ? i - 1 : 0].position;
            across = Normalized(glm::cross(list.GetView().forward, direction));
        }
        across *= Lerp(startWidth, endWidth, along) * widthOverLength.At(along) * scale / 2;
        const Color32 tint = PackColor(glm::mix(ToVector(startColor), ToVector(endColor), along) *
                                       colorOverLength.At(along));
        *vertex++ = {position - across, tint, {along, 0}};
        *vertex++ = {position + across, tint, {along, 1}};
    }
}

}  // namespace engine
