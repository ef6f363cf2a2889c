#include "engine/ui/MeshEffect.h"

#include <algorithm>
#include <cstddef>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"

namespace engine {

void MeshEffect::Changed() {
    if (auto* graphic = Owner().Get<Graphic>()) graphic->SetVerticesDirty();
}

void DropShadow::SetDistance(Vector2 distance) {
    distance_ = distance;
    Changed();
}

void DropShadow::SetColor(const engine::Color& color) {
    color_ = color;
    Changed();
}

void DropShadow::AddBehind(VertexBuilder& builder, const std::vector<Vector2>& ways) const {
    const std::vector<UiVertex> vertices = std::move(builder.vertices);
    const std::vector<std::uint32_t> triangles = std::move(builder.triangles);
    builder.Clear();
    const auto append = [&](Vector2 way, bool isShadow) {
        const auto first = static_cast<std::uint32_t>(builder.vertices.size());
        for (UiVertex vertex : vertices) {
            if (isShadow) {
                const float alpha = color_.a * static_cast<float>(vertex.color.a) / 255;
                vertex.position += Vector3(way, 0);
                vertex.color = PackColor({color_.r, color_.g, color_.b, alpha});
            }
            builder.vertices.push_back(vertex);
        }
        for (const std::uint32_t corner : triangles) builder.triangles.push_back(first + corner);
    };
    for (const Vector2 way : ways) append(way, true);
    append(Vector2(0), false);
}

void DropShadow::ModifyMesh(VertexBuilder& builder) { AddBehind(builder, {distance_}); }

void Outline::ModifyMesh(VertexBuilder& builder) {
    const Vector2 way = Distance();
    AddBehind(builder, {way, {way.x, -way.y}, {-way.x, way.y}, -way});
}

}  // namespace engine
