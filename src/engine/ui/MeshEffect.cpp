#include "engine/ui/MeshEffect.h"

#include <algorithm>
#include <cstddef>
#include <span>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

namespace engine {

namespace {

using Quad = std::span<const UiVertex, 4>;

/// Appends the outline of a glyph whose corners are in the order of `TextGenerator`. False when the
/// font has none for it.
bool AddGlyphOutline(VertexBuilder& builder, Quad quad, Font& font, Vector2 distance, Color color) {
    const UiVertex& low = quad[3];
    const UiVertex& high = quad[1];
    const Vector2 size(high.position - low.position);
    if (size == Vector2(0) || (low.color.a == 0 && high.color.a == 0)) return true;
    const bool isUpright = quad[0].position == Vector3(low.position.x, high.position.y, 0) &&
                           quad[2].position == Vector3(high.position.x, low.position.y, 0);
    if (!isUpright) return false;

    const Texture& texture = font.GlyphTexture();
    const Vector2 uvSize = high.uv0 - low.uv0;
    const Vector2 unitsPerPixel = size / (uvSize * Vector2(texture.Width(), texture.Height()));
    const Font::Glyph* outline =
        font.OutlineOf({low.uv0.x, low.uv0.y, uvSize.x, uvSize.y}, distance / unitsPerPixel);
    if (outline == nullptr) return false;

    const Vector2 margin = -Vector2(outline->quad.x, outline->quad.y) * unitsPerPixel;
    color.a *= static_cast<float>(low.color.a) / 255;
    builder.AddQuad({low.position.x - margin.x, low.position.y - margin.y, size.x + 2 * margin.x,
                     size.y + 2 * margin.y},
                    outline->uv, PackColor(color));
    return true;
}

/// Puts an outlined glyph from the font's texture behind each letter. False, with nothing changed,
/// when the mesh holds anything but whole glyphs.
bool OutlineGlyphs(VertexBuilder& text, Font& font, Vector2 distance, Color color) {
    if (text.triangles.size() * 4 != text.vertices.size() * 6) return false;
    // As dense as the outline of an image, where two of the four copies overlap along each edge.
    color.a = std::clamp(color.a, 0.0f, 1.0f);
    color.a *= 2 - color.a;

    static auto& both = *new VertexBuilder;  // keeps its memory
    both.Clear();
    for (std::size_t i = 0; i + 4 <= text.vertices.size(); i += 4) {
        if (!AddGlyphOutline(both, Quad(&text.vertices[i], 4), font, distance, color)) return false;
    }
    const auto first = static_cast<std::uint32_t>(both.vertices.size());
    both.vertices.insert(both.vertices.end(), text.vertices.begin(), text.vertices.end());
    for (const std::uint32_t corner : text.triangles) both.triangles.push_back(first + corner);
    std::swap(text, both);
    return true;
}

}  // namespace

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

void DropShadow::AddBehind(VertexBuilder& builder, const std::vector<Vector2>& offsets) const {
    const std::vector<UiVertex> vertices = std::move(builder.vertices);
    const std::vector<std::uint32_t> triangles = std::move(builder.triangles);
    builder.Clear();
    const auto append = [&](Vector2 offset, bool isShadow) {
        const auto first = static_cast<std::uint32_t>(builder.vertices.size());
        for (UiVertex vertex : vertices) {
            if (isShadow) {
                const float alpha = color_.a * static_cast<float>(vertex.color.a) / 255;
                vertex.position += Vector3(offset, 0);
                vertex.color = PackColor({color_.r, color_.g, color_.b, alpha});
            }
            builder.vertices.push_back(vertex);
        }
        for (const std::uint32_t corner : triangles) builder.triangles.push_back(first + corner);
    };
    for (const Vector2 offset : offsets) append(offset, true);
    append(Vector2(0), false);
}

void DropShadow::ModifyMesh(VertexBuilder& builder) { AddBehind(builder, {distance_}); }

void Outline::ModifyMesh(VertexBuilder& builder) {
    const Vector2 distance = Distance();
    if (const auto* label = Owner().Get<Label>()) {
        Font* font = label->Settings().FontOrDefault();
        if (font != nullptr && OutlineGlyphs(builder, *font, distance, Color())) return;
    }
    AddBehind(builder, {distance, {distance.x, -distance.y}, {-distance.x, distance.y}, -distance});
}

}  // namespace engine
