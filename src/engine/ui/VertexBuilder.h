#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

struct UiVertex {
    Vector3 position{0};
    Vector3 normal{0, 0, -1};
    Vector4 tangent{1, 0, 0, -1};
    Color32 color;
    Vector2 uv0{0}, uv1{0}, uv2{0}, uv3{0};
};

/// The points and triangles of one widget while it is drawn anew.
class VertexBuilder {
public:
    std::vector<UiVertex> vertices;
    std::vector<std::uint32_t> triangles;

    void Clear();
    /// Corners in the order lower left, upper left, upper right, lower right.
    void AddQuad(const Rect& rect, const Rect& uv, Color32 color);
    void AddQuad(const UiVertex (&corners)[4]);
};

}  // namespace engine
