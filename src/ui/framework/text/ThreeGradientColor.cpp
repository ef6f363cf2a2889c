/*
 * Rebuilds the mesh of a graphic so that a quad becomes two, one above the other, which adds a
 * middle row of vertices for the third colour. ModifyMesh takes the old vertices out, brings four
 * at a time into a fixed order, and sends corners and midpoints through Colored before adding them
 * again. The blend between the rows is left to the interpolation of vertex colours.
 */
#include "ui/framework/text/ThreeGradientColor.h"

#include <algorithm>
#include <array>
#include <utility>

namespace game {

using engine::Color32;
using engine::UiVertex;

namespace {

template <class F>
Color32 Combine(Color32 a, Color32 b, const F& combine) {
    const auto channel = [&](std::uint8_t Color32::*which) {
        return static_cast<std::uint8_t>(combine(a.*which, b.*which));
    };
    return {channel(&Color32::r), channel(&Color32::g), channel(&Color32::b), channel(&Color32::a)};
}

/// Drops the fraction, where `PackColor` rounds.
Color32 Truncated(const engine::Color& color) {
    const auto byte = [](float channel) {
        return static_cast<std::uint8_t>(std::clamp(engine::ToInt(channel * 255), 0, 255));
    };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

UiVertex Halfway(const UiVertex& a, const UiVertex& b) {
    return {.position = (a.position + b.position) / 2.0f,
            .normal = (a.normal + b.normal) / 2.0f,
            .tangent = (a.tangent + b.tangent) / 2.0f,
            .color = Combine(a.color, b.color, [](int x, int y) { return (x + y) / 2; }),
            .uv0 = (a.uv0 + b.uv0) / 2.0f,
            .uv1 = (a.uv1 + b.uv1) / 2.0f};
}

}  // namespace

UiVertex ThreeGradientColor::Colored(UiVertex vertex, const engine::Color& color) const {
    // Shifting by 8 divides by 256, so white times white gives 255 * 255 >> 8 = 254.
    const auto multiply = [](int a, int b) { return a * b >> 8; };
    vertex.color =
        MultiplyTextColor ? Combine(vertex.color, Truncated(color), multiply) : Truncated(color);
    return vertex;
}

void ThreeGradientColor::ModifyMesh(engine::VertexBuilder& builder) {
    const std::vector<UiVertex> quads = std::move(builder.vertices);
    builder.Clear();
    // The builder is already empty here, so one to three vertices left over at the end are
    // dropped.
    for (std::size_t i = 0; i + 4 <= quads.size(); i += 4) {
        // Clockwise; glyphs begin at their upper left corner, images at the lower left one.
        std::array corners = {quads[i], quads[i + 1], quads[i + 2], quads[i + 3]};
        // From the lower left the second vertex is the higher one; moving the first to the end
        // makes the names below fit both starts.
        if (corners[0].position.y < corners[1].position.y) {
            std::ranges::rotate(corners, corners.begin() + 1);
        }
        const auto& [topLeft, topRight, bottomRight, bottomLeft] = corners;
        // Both new quads use the same two midpoints, so they meet without a gap or a step in
        // colour.
        const UiVertex left = Colored(Halfway(topLeft, bottomLeft), colorCenter);
        const UiVertex right = Colored(Halfway(topRight, bottomRight), colorCenter);
        builder.AddQuad({Colored(topLeft, colorTop), Colored(topRight, colorTop), right, left});
        builder.AddQuad(
            {left, right, Colored(bottomRight, colorBottom), Colored(bottomLeft, colorBottom)});
    }
}

}  // namespace game
