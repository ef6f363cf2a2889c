#pragma once

#include <cstddef>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// What `LinkButton` and `MultipleLink` share.
namespace game {

struct UnderlineProperty {
    engine::Color _color{0, 0, 0, 0};
    engine::Vector3 _position{0};
    float _width = 0;
    float _height = 0;
    engine::Vector2 _privot{0};

    friend bool operator==(const UnderlineProperty&, const UnderlineProperty&) = default;
};

/// The bars below one text, which are children of its object.
class Underlines {
public:
    /// Destroys them.
    void Clear();
    /// A new bar, named by its number.
    engine::Image& Add(const engine::Component& text, std::size_t number);
    /// Multiplies the alpha of the pixels of those bars that have a sprite.
    void ScaleAlpha(float factor) const;

    /// The factor for a pressed text.
    static constexpr float kPressedAlpha = 0.7f;

private:
    std::vector<engine::Handle<engine::Image>> bars_;
};

bool IsUnderline(const engine::SceneObject& object);

bool IsTextAnchor(int alignment);
/// The corner or side that a text is aligned to, from (0, 0) to (1, 1). `alignment` is an
/// `engine::TextAnchor`; any other number gives (0, 0).
engine::Vector2 GetTextAnchorPivot(int alignment);
/// Colour, thickness and pivot of a bar for that text.
UnderlineProperty UnderlineFor(const engine::Label& text);
/// From the character `first` to the last one of its line.
float GetLineWidth(engine::Label& text, int first);

}  // namespace game
