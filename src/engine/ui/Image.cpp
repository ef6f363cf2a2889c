#include "engine/ui/Image.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/common.hpp>
#include <limits>
#include <numbers>

namespace engine {

namespace {

constexpr float kMaxTiles = 100;  // in each direction

/// How far it is from a point of the unit square to its edge.
float ToEdge(Vector2 from, Vector2 direction) {
    float far = std::numeric_limits<float>::max();
    for (int i = 0; i < 2; ++i) {
        if (std::abs(direction[i]) < 1e-5f) continue;
        far = std::min(far, ((direction[i] > 0 ? 1 : 0) - from[i]) / direction[i]);
    }
    return far;
}

}  // namespace

template <class T>
void Image::Set(T& value, const T& now) {
    if (value == now) return;
    value = now;
    SetVerticesDirty();
}

void Image::SetSprite(Sprite* sprite) {
    Set(sprite_, Handle<Sprite>(sprite));
    Rectangle().MarkLayout();
}
void Image::SetKind(Kind kind) { Set(kind_, kind); }
void Image::SetFillMethod(Fill method) { Set(fillMethod_, method); }
void Image::SetFillAmount(float amount) { Set(fillAmount_, std::clamp(amount, 0.0f, 1.0f)); }
void Image::SetFillOrigin(int origin) { Set(fillOrigin_, origin); }
void Image::SetFillsClockwise(bool clockwise) { Set(clockwise_, clockwise); }
void Image::SetPreservesAspect(bool preserves) { Set(preservesAspect_, preserves); }

void Image::SetNativeSize() {
    if (const Sprite* sprite = sprite_.get()) Rectangle().SetSize(sprite->Size());
}

float Image::NativeSize(int direction) const {
    // With borders it is made to be stretched.
    const Sprite* sprite = sprite_.get();
    return sprite != nullptr && sprite->border == Vector4(0) ? sprite->Size()[direction] : 0;
}

Texture* Image::MainTexture() const {
    const Sprite* sprite = sprite_.get();
    return sprite != nullptr ? sprite->texture.get() : nullptr;
}

Rect Image::ShownRect() const {
    const Rect rect = Rectangle().Rect();
    const Sprite* sprite = sprite_.get();
    if (!preservesAspect_ || sprite == nullptr) return rect;
    const Vector2 own = sprite->Size();
    if (!(own.x > 0 && own.y > 0)) return rect;
    const Vector2 size = own * std::min(rect.width / own.x, rect.height / own.y);
    const Vector2 corner = rect.Center() - size / 2.0f;
    return {corner.x, corner.y, size.x, size.y};
}

Image::Area Image::Area::Part(Vector2 from, Vector2 to) const {
    const auto cut = [&](const Rect& whole) {
        return Rect{whole.x + from.x * whole.width, whole.y + from.y * whole.height,
                    (to.x - from.x) * whole.width, (to.y - from.y) * whole.height};
    };
    return {cut(rect), cut(uv)};
}

void Image::PopulateMesh(VertexBuilder& builder) {
    const Sprite* sprite = sprite_.get();
    if (sprite_.id() != 0 && (sprite == nullptr || !sprite->texture)) return;
    const Rect uv = sprite != nullptr ? sprite->Uv() : Rect{0, 0, 1, 1};
    const Area whole{Rectangle().Rect(), uv};
    const Area shown{ShownRect(), uv};
    if (kind_ == Kind::Filled) {
        AddFilled(builder, shown);
    } else if (sprite == nullptr || kind_ == Kind::Simple) {
        builder.AddQuad(shown.rect, shown.uv, PackColor(Color()));
    } else if (sprite->border != Vector4(0)) {
        AddSlices(builder, whole);
    } else if (kind_ == Kind::Tiled) {
        AddTiles(builder, whole, sprite->Size());
    } else {
        builder.AddQuad(whole.rect, whole.uv, PackColor(Color()));
    }
}

void Image::AddSlices(VertexBuilder& builder, const Area& area) const {
    const Sprite& sprite = *sprite_;
    const Vector2 size(area.rect.width, area.rect.height);
    const Vector2 pixels(sprite.pixels.width, sprite.pixels.height);
    if (!(size.x > 0 && size.y > 0 && pixels.x > 0 && pixels.y > 0)) return;
    const Vector2 low(sprite.border.x, sprite.border.y);
    const Vector2 high(sprite.border.z, sprite.border.w);
    // Borders that do not fit into the rectangle shrink.
    const Vector2 units = (low + high) / sprite.pixelsPerUnit;
    const Vector2 fit =
        glm::min(size / glm::max(units, Vector2(0.001f)), Vector2(1)) / sprite.pixelsPerUnit;
    const std::array places{Vector2(0), low * fit, size - high * fit, size};
    const std::array sources{Vector2(0), low, pixels - high, pixels};
    for (std::size_t row = 0; row < 3; ++row) {
        for (std::size_t column = 0; column < 3; ++column) {
            const auto part = [&](const Rect& whole, const std::array<Vector2, 4>& at,
                                  Vector2 full) {
                const Vector2 from = Vector2(at[column].x, at[row].y) / full;
                const Vector2 to = Vector2(at[column + 1].x, at[row + 1].y) / full;
                return Area{whole, whole}.Part(from, to).rect;
            };
            const Area slice{part(area.rect, places, size), part(area.uv, sources, pixels)};
            if (slice.rect.width <= 0 || slice.rect.height <= 0) continue;
            if (kind_ == Kind::Tiled && (row == 1 || column == 1)) {
                const Vector2 middle = (pixels - low - high) / sprite.pixelsPerUnit;
                AddTiles(builder, slice,
                         {column == 1 ? middle.x : slice.rect.width,
                          row == 1 ? middle.y : slice.rect.height});
            } else {
                builder.AddQuad(slice.rect, slice.uv, PackColor(Color()));
            }
        }
    }
}

void Image::AddTiles(VertexBuilder& builder, const Area& area, Vector2 tile) const {
    const Vector2 size(area.rect.width, area.rect.height);
    if (!(tile.x > 0 && tile.y > 0 && size.x > 0 && size.y > 0)) return;
    const Vector2 count = glm::min(size / tile, Vector2(kMaxTiles));
    for (float y = 0; y < count.y; ++y) {
        for (float x = 0; x < count.x; ++x) {
            const Vector2 end = glm::min(Vector2(x, y) + 1.0f, count);
            const Rect uv = area.Part(Vector2(0), end - Vector2(x, y)).uv;
            builder.AddQuad(area.Part(Vector2(x, y) / count, end / count).rect, uv,
                            PackColor(Color()));
        }
    }
}

void Image::AddFilled(VertexBuilder& builder, const Area& area) const {
    if (fillAmount_ <= 0) return;
    if (fillMethod_ != Fill::Horizontal && fillMethod_ != Fill::Vertical) {
        AddTurn(builder, area);
        return;
    }
    const Vector2 along = fillMethod_ == Fill::Horizontal ? Vector2(1, 0) : Vector2(0, 1);
    const Vector2 missing = along * (1 - fillAmount_);
    const Area part = fillOrigin_ == 0 ? area.Part(Vector2(0), Vector2(1) - missing)
                                       : area.Part(missing, Vector2(1));
    builder.AddQuad(part.rect, part.uv, PackColor(Color()));
}

void Image::AddTurn(VertexBuilder& builder, const Area& area) const {
    constexpr float kQuarter = std::numbers::pi_v<float> / 2;
    constexpr std::array<Vector2, 4> kCorners{{{0, 0}, {0, 1}, {1, 1}, {1, 0}}};
    constexpr std::array<Vector2, 4> kSides{{{0.5f, 0}, {0, 0.5f}, {0.5f, 1}, {1, 0.5f}}};
    const auto origin = static_cast<std::size_t>(std::clamp(fillOrigin_, 0, 3));
    const auto number = static_cast<float>(origin);
    // The centre, the first way clockwise and the whole turn, counted in quarters.
    Vector2 center(0.5f);
    float start = number - 1;
    float turn = 4;
    if (fillMethod_ == Fill::Radial90) {
        center = kCorners[origin];
        start = 1 - number;
        turn = 1;
    } else if (fillMethod_ == Fill::Radial180) {
        center = kSides[origin];
        start = 2 - number;
        turn = 2;
    }
    const float sign = clockwise_ ? -1.0f : 1.0f;
    if (!clockwise_ && turn < 4) start -= turn;
    const float end = turn * fillAmount_;

    // Where the turn begins and ends, and the corners that it passes.
    std::vector<float> quarters{0, end};
    for (const Vector2 corner : kCorners) {
        const Vector2 direction = corner - center;
        if (direction == Vector2(0)) continue;
        const float angle = std::atan2(direction.y, direction.x) / kQuarter;
        const float passed = std::fmod(sign * (angle - start) + 8, 4.0f);
        if (passed > 0.001f && passed < end - 0.001f) quarters.push_back(passed);
    }
    std::ranges::sort(quarters);
    const auto add = [&](Vector2 place) {
        UiVertex vertex;
        const Area point = area.Part(place, place);
        vertex.position = {point.rect.x, point.rect.y, 0};
        vertex.uv0 = {point.uv.x, point.uv.y};
        vertex.color = PackColor(Color());
        builder.vertices.push_back(vertex);
    };
    add(center);
    for (std::size_t i = 0; i < quarters.size(); ++i) {
        const float angle = (start + sign * quarters[i]) * kQuarter;
        const Vector2 direction(std::cos(angle), std::sin(angle));
        add(center + direction * ToEdge(center, direction));
        const auto last = static_cast<std::uint32_t>(i + 1);
        if (i > 0) builder.triangles.insert(builder.triangles.end(), {0, last - 1, last});
    }
}

}  // namespace engine
