#include "engine/ui/VertexBuilder.h"

namespace engine {

void VertexBuilder::Clear() {
    vertices.clear();
    triangles.clear();
}

void VertexBuilder::AddQuad(const Rect& rect, const Rect& uv, Color32 color) {
    UiVertex corners[4];
    for (int i = 0; i < 4; ++i) {
        const Vector2 part(i == 2 || i == 3 ? 1 : 0, i == 1 || i == 2 ? 1 : 0);
        corners[i].position = {rect.x + part.x * rect.width, rect.y + part.y * rect.height, 0};
        corners[i].uv0 = {uv.x + part.x * uv.width, uv.y + part.y * uv.height};
        corners[i].color = color;
    }
    AddQuad(corners);
}

void VertexBuilder::AddQuad(const UiVertex (&corners)[4]) {
    const auto first = static_cast<std::uint32_t>(vertices.size());
    vertices.insert(vertices.end(), std::begin(corners), std::end(corners));
    triangles.insert(triangles.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

}  // namespace engine
