#pragma once

#include <cstddef>
#include <cstdint>
#include <limits>
#include <string_view>
#include <vector>

#include "engine/text/TextSettings.h"

namespace engine {

/// Of the tag that the text begins with; 0 when there is none.
std::size_t TagLength(std::u16string_view text);

/// A text cut into letters and lines: what measuring and drawing have in common. Lengths are in the
/// units of the settings.
class TextLayout {
public:
    /// The code of a box that a <quad> tag reserves.
    static constexpr char32_t kBox = 0x110000;

    /// How letters look between two tags.
    struct Style {
        int pixels = 0;   // the size of the glyphs
        float scale = 1;  // units for each pixel of a glyph
        bool bold = false;
        bool italic = false;
        float ascent = 0;  // of the line that these letters need
        float descent = 0;
        Color color;  // the text's alpha is in it already
    };
    /// Something that takes part in a line. Line feeds do, without width, and so does the end of
    /// the text.
    struct Letter {
        char32_t code;
        std::uint32_t unit;
        std::uint32_t style;
        float width;
        bool mayBreakBefore;  // a zero-width space stands there
    };
    struct Line {
        std::uint32_t begin;  // letters
        std::uint32_t end;
        float width;  // without the spaces that hang over its end
        float ascent;
        float descent;

        float Height() const { return ascent + descent; }
    };

    static constexpr float kNoWrap = std::numeric_limits<float>::infinity();

    /// Lays out anew. The settings' `size` counts, not what `bestFit` would take.
    void Run(std::u16string_view text, const TextSettings& settings, float wrapWidth);
    /// Lays out as it is drawn: in the size that fits into the settings' extents, and shortened.
    /// With 0 for `bestFitMax` the size only shrinks, and the sizes in the markup with it.
    void Fit(std::u16string_view text, TextSettings settings);

    /// `kNoWrap` unless the settings break lines.
    static float WrapWidth(const TextSettings& settings);

    const std::vector<Style>& Styles() const { return styles_; }
    const std::vector<Letter>& Letters() const { return letters_; }
    const std::vector<Line>& Lines() const { return lines_; }
    /// A word was longer than a line.
    bool HasLongWord() const { return hasLongWord_; }
    /// Three dots stand for the rest of the text.
    bool IsShortened() const { return isShortened_; }
    /// Of the widest line, and of all lines.
    float Width() const;
    float Height(float lineSpacing) const;

private:
    class Reader;

    void BreakLines(float wrapWidth, bool keepsWords);
    void EndLine(std::size_t begin, std::size_t end, float width);
    /// Leaves the size in the settings.
    void FitSize(std::u16string_view text, TextSettings& settings);
    bool Fits(const TextSettings& settings) const;
    /// Cuts off what does not fit, and ends it with three dots.
    void Shorten(const TextSettings& settings);
    void ShortenLine(Line& line, float width, Font* font);

    std::vector<Style> styles_;
    std::vector<Letter> letters_;
    std::vector<Line> lines_;
    float shrink_ =
        1;  // what `bestFit` leaves of the sizes in the markup, which stay above the least
    float leastMarkupSize_ = 0;
    bool hasLongWord_ = false;
    bool isShortened_ = false;
};

}  // namespace engine
