#pragma once

#include "engine/base/Math.h"
#include "engine/text/Font.h"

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
    Handle<Font> font;  // empty is the default one
    int size = 14;
    FontStyle style = FontStyle::Normal;
    Color color;
    TextAnchor anchor = TextAnchor::UpperLeft;
    float lineSpacing = 1;
    bool richText = true;
    bool wrap = true;        // breaks lines at the width
    bool cutHeight = false;  // leaves out lines that do not fit, but never the first one
    bool ellipsis = false;   // a text that does not fit ends with three dots
    bool bestFit = false;    // takes the largest size between the two that fits
    int bestFitMin = 10;
    int bestFitMax = 40;
    Vector2 extents{0};  // of the rectangle
    Vector2 pivot{0.5f};
    float pixelsPerUnit = 1;  // for crisp letters on a scaled canvas

    /// Null when there is neither.
    Font* FontOrDefault() const { return font ? font.get() : Font::Default(); }

    friend bool operator==(const TextSettings&, const TextSettings&) = default;
};

}  // namespace engine
