#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/text/Font.h"
#include "engine/ui/Graphic.h"

namespace engine {

enum class TextAnchor {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};
enum class FontStyle { Normal = 0, Bold = 1, Italic = 2, BoldAndItalic = 3 };

struct TextSettings {
    Handle<Font> font;
    int size = 14;
    FontStyle style = FontStyle::Normal;
    Color color;
    TextAnchor anchor = TextAnchor::UpperLeft;
    float lineSpacing = 1;
    bool richText = true;
    bool wrap = true;        // breaks lines at the width
    bool cutHeight = false;  // leaves out lines that do not fit
    bool bestFit = false;    // takes the largest size between the two that fits
    int bestFitMin = 10;
    int bestFitMax = 40;
    Vector2 extents{0};  // of the rectangle
    Vector2 pivot{0.5f};
    float pixelsPerUnit = 1;  // for crisp letters on a scaled canvas
};

/// Lays out a text. Every UTF-16 unit, hidden markup included, gives exactly four vertices, in the
/// order upper left, upper right, lower right, lower left; what is not seen has no area. Markup:
/// <color=#RRGGBBAA>, <size=n>, <b>, <i>, and <quad name= size= width= /> for a box within the
/// line.
class TextGenerator {
public:
    struct Line {
        int firstUnit = 0;
        float height = 0;
        float top = 0;
        float width = 0;
    };
    /// The pen before each unit.
    struct Character {
        Vector2 cursor{0};
        float width = 0;
    };

    /// Does nothing when text and settings are the same as before.
    void Populate(std::u16string_view text, const TextSettings& settings);

    const std::vector<UiVertex>& Vertices() const { return vertices_; }
    const std::vector<Line>& Lines() const { return lines_; }
    const std::vector<Character>& Characters() const { return characters_; }
    int CharacterCount() const { return static_cast<int>(characters_.size()); }

    /// On one line, and at the width of the settings' extents.
    static float PreferredWidth(std::u16string_view text, const TextSettings& settings);
    static float PreferredHeight(std::u16string_view text, const TextSettings& settings);

private:
    std::u16string text_;
    TextSettings settings_;
    std::vector<UiVertex> vertices_;
    std::vector<Line> lines_;
    std::vector<Character> characters_;
};

std::u16string ToUtf16(std::string_view utf8);
std::string ToUtf8(std::u16string_view utf16);

}  // namespace engine
