#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/TextSettings.h"
#include "engine/ui/Graphic.h"

namespace engine {

class TextLayout;

/// Lays out a text. Every UTF-16 unit, hidden markup included, gives exactly four vertices, in the
/// order upper left, upper right, lower right, lower left; what is not seen has no area. Markup:
/// <color=#RRGGBBAA>, <size=n>, <b>, <i>, and <quad name= size= width= /> for a box within the
/// line, whose height is the size and whose width that many times the height. Tags that are never
/// closed hold to the end, and what is closed without being open changes nothing.
///
/// Places are in the space of the rectangle, whose pivot is the origin, y up.
class TextGenerator {
public:
    struct Line {
        int firstUnit = 0;
        float height = 0;
        float top = 0;
        float width = 0;
    };
    struct Character {
        Vector2 cursor{0};  // the pen before the unit, at the top of its line
        float width = 0;
        bool isBox = false;  // a <quad> tag whose box is neither cut off nor lost to dots
    };

    /// Does nothing when text and settings are the same as before.
    void Populate(std::u16string_view text, const TextSettings& settings);

    const std::vector<UiVertex>& Vertices() const { return vertices_; }
    /// An empty text has one line, too.
    const std::vector<Line>& Lines() const { return lines_; }
    /// One for each unit and one for the end of the text.
    const std::vector<Character>& Characters() const { return characters_; }
    int CharacterCount() const { return static_cast<int>(characters_.size()); }

    /// Without a line break that is not in the text, and at the width of the settings' extents.
    static float PreferredWidth(std::u16string_view text, const TextSettings& settings);
    static float PreferredHeight(std::u16string_view text, const TextSettings& settings);

private:
    struct Place;

    void PlaceLetters(const TextLayout& layout, Font* font);
    /// Units that are not seen, up to `end`.
    void Hide(std::size_t end, const Place& before, const Place& after);
    void Put(const Place& place, float width = 0);

    std::u16string text_;
    TextSettings settings_;
    Handle<Font> font_;  // that the vertices were made with
    unsigned textureVersion_ = 0;
    std::vector<UiVertex> vertices_;
    std::vector<Line> lines_;
    std::vector<Character> characters_;
};

}  // namespace engine
