/*
 * Creates, recognises and measures the bars that underline a text. Underlines owns the bars: Add
 * makes a child object for one and keeps a handle, and Clear destroys them. The free functions
 * supply what a caller needs to place a bar, with colour, thickness and pivot taken from the label
 * and the width from its laid-out characters.
 */
#include "ui/framework/text/Underline.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>
#include <utility>

#include "engine/scene/SceneObject.h"

namespace game {

namespace {

constexpr char kName[] = "underline";

}  // namespace

void Underlines::Clear() {
    // The list is emptied before the first bar is destroyed. A handle may be empty by then if its
    // bar went away with the parent.
    for (const auto& bar : std::exchange(bars_, {})) {
        if (bar) engine::Destroy(&bar->Owner());
    }
}

engine::Image& Underlines::Add(const engine::Component& text, std::size_t number) {
    auto& object =
        engine::SceneObject::Create(kName + std::to_string(number), &text.GetTransform());
    object.SetLayer(text.Owner().Layer());
    object.Add<engine::RectTransform>();
    return *bars_.emplace_back(&object.Add<engine::Image>());
}

// Changes the texture itself, so calls add up: 0.7 twice leaves 0.49 of the alpha. Whatever else
// draws that texture changes too.
void Underlines::ScaleAlpha(float factor) const {
    for (const auto& bar : bars_) {
        const engine::Sprite* sprite = bar ? bar->GetSprite() : nullptr;
        engine::Texture* texture = sprite != nullptr ? sprite->texture.get() : nullptr;
        if (texture == nullptr) continue;
        for (int y = 0; y < texture->Height(); ++y) {
            for (int x = 0; x < texture->Width(); ++x) {
                engine::Color pixel = texture->GetPixel(x, y);
                pixel.a *= factor;
                texture->SetPixel(x, y, pixel);
            }
        }
        texture->Apply();
    }
}

bool IsUnderline(const engine::SceneObject& object) {
    std::string_view name = object.Name();
    if (!name.starts_with(kName)) return false;
    // The array's size includes the closing zero. At least one digit must follow, so underline3 is
    // a bar and underline alone is not.
    name.remove_prefix(std::size(kName) - 1);
    return !name.empty() && name.find_first_not_of("0123456789") == name.npos;
}

bool IsTextAnchor(int alignment) {
    return alignment >= 0 && alignment <= static_cast<int>(engine::TextAnchor::LowerRight);
}

engine::Vector2 GetTextAnchorPivot(int alignment) {
    if (!IsTextAnchor(alignment)) return {0, 0};
    // Anchors count row by row from the upper left, three to a row: 5 gives column 2 and height 1,
    // so (1, 0.5).
    return engine::Vector2(alignment % 3, 2 - alignment / 3) / 2.0f;
}

UnderlineProperty UnderlineFor(const engine::Label& text) {
    return {._color = text.Color(),
            ._height = static_cast<float>(std::max(text.Settings().size / 10, 1)),
            ._privot = GetTextAnchorPivot(static_cast<int>(text.Settings().anchor))};
}

float GetLineWidth(engine::Label& text, int first) {
    const auto& characters = text.Generator().Characters();
    if (first < 0 || first >= std::ssize(characters)) return 0;
    const auto begin = characters.begin() + first;
    // The cursor jumps back to the left where a new line begins. With cursors at 0, 10, 20 and 0,
    // the line from the first character is 20 wide.
    const auto last = std::adjacent_find(begin, characters.end(), [](const auto& a, const auto& b) {
        return a.cursor.x > b.cursor.x;
    });
    return (last != characters.end() ? *last : characters.back()).cursor.x - begin->cursor.x;
}

}  // namespace game
