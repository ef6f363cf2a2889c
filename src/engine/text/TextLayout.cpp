/*
 * Breaks a text with markup into styled letters and lines, and fits them into a rectangle. Run is
 * one full pass: the reader turns tags into styles and the rest into measured letters, then
 * BreakLines groups these into lines by index. Fit repeats that pass with other sizes while it
 * searches for the best one, and again with other widths when dots had to be set. Letters refer to
 * styles and lines refer to letters by index, so the lists may grow freely. Each pass replaces the
 * one before, so the last one must be the one that is wanted.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <optional>
#include <utility>

#include "engine/text/Letters.h"

namespace engine {

namespace {

/// How far the square of a letter reaches below the base line, as a part of its size. Boxes stand
/// on that edge.
constexpr float kBelowBase = 0.12f;
// Also the limit for the whole part of any number in a tag, so that a long row of digits cannot
// grow without bound.
constexpr float kLargestBox = 4096;
/// Sums of widths may differ by as much from the width that was asked for.
constexpr float kRounding = 0.01f;
/// So far a text may reach out of its rectangle before anything is cut off, as a part of its size.
/// Letters and lines are whole pixels large, so the same text needs more room on some screens.
constexpr float kOverhang = 0.2f;
constexpr char32_t kZeroWidthSpace = 0x200B;

int HexDigit(char16_t unit) {
    if (unit >= u'0' && unit <= u'9') return unit - u'0';
    // Makes capital letters small: 0x41 becomes 0x61.
    unit |= 0x20;
    return unit >= u'a' && unit <= u'f' ? unit - u'a' + 10 : -1;
}

/// #RGB, #RGBA, #RRGGBB or #RRGGBBAA.
std::optional<Color> ReadColor(std::u16string_view value) {
    if (!value.starts_with(u'#')) return std::nullopt;
    value.remove_prefix(1);
    if (value.size() < 3 || value.size() > 8 || value.size() == 5 || value.size() == 7) {
        return std::nullopt;
    }
    // With one digit for each part, high and low are the same digit below: "8" gives 8 * 16 + 8 =
    // 136, as "88" does.
    const std::size_t digits = value.size() > 4 ? 2 : 1;
    // Opaque unless the value has a fourth part.
    float parts[4] = {1, 1, 1, 1};
    for (std::size_t i = 0; i < value.size(); i += digits) {
        const int high = HexDigit(value[i]);
        const int low = HexDigit(value[i + digits - 1]);
        if (high < 0 || low < 0) return std::nullopt;
        parts[i / digits] = static_cast<float>(high * 16 + low) / 255;
    }
    return Color{parts[0], parts[1], parts[2], parts[3]};
}

/// A number without sign, from the front of the text.
std::optional<float> ReadNumber(std::u16string_view value) {
    float number = 0;
    float place = 0;  // of the next digit behind the point
    bool hasDigits = false;
    for (const char16_t unit : value) {
        // Zero stands for "no point yet", so a second point ends the number: "1.2.3" is read as
        // 1.2.
        if (unit == u'.' && place == 0) {
            place = 0.1f;
            continue;
        }
        if (unit < u'0' || unit > u'9') break;
        const auto digit = static_cast<float>(unit - u'0');
        hasDigits = true;
        if (place == 0) {
            number = std::min(number * 10 + digit, kLargestBox);
        } else {
            number += digit * place;
            place /= 10;
        }
    }
    // What follows the number is ignored, so "12px" is 12, but "px" and "." are no numbers.
    return hasDigits ? std::optional(number) : std::nullopt;
}

struct Tag {
    enum class Kind { Bold, Italic, Color, Size, Box } kind;
    bool closes = false;
    std::size_t length = 0;
    // A view into the text that was read, so it must not outlive that.
    std::u16string_view value;  // behind the name
};

/// The tag that the text begins with. A colour or size that cannot be read does not make a tag
/// plain text; it changes nothing then.
std::optional<Tag> ReadTag(std::u16string_view text) {
    using Kind = Tag::Kind;
    static constexpr struct {
        std::u16string_view name;
        Kind kind;
        bool closes;
    } kTags[] = {{u"<b>", Kind::Bold, false},      {u"</b>", Kind::Bold, true},
                 {u"<i>", Kind::Italic, false},    {u"</i>", Kind::Italic, true},
                 {u"<color=", Kind::Color, false}, {u"</color>", Kind::Color, true},
                 {u"<size=", Kind::Size, false},   {u"</size>", Kind::Size, true},
                 {u"<quad ", Kind::Box, false}};
    for (const auto& [name, kind, closes] : kTags) {
        if (!text.starts_with(name)) continue;
        if (name.back() == u'>') return Tag{kind, closes, name.size(), {}};
        // The value must end with ">" before another "<", a line feed or the end of the text;
        // otherwise all of it is plain text. "<size=20>" gives a length of 9 and the value "20".
        const std::size_t end = text.find_first_of(u"<>\n", name.size());
        if (end == std::u16string_view::npos || text[end] != u'>') return std::nullopt;
        return Tag{kind, closes, end + 1, text.substr(name.size(), end - name.size())};
    }
    return std::nullopt;
}

}  // namespace

std::size_t TagLength(std::u16string_view text) {
    const std::optional<Tag> tag = ReadTag(text);
    return tag ? tag->length : 0;
}

/// Walks through a text with its markup.
class TextLayout::Reader {
public:
    Reader(TextLayout& layout, const TextSettings& settings)
        : layout_(layout), settings_(settings), font_(settings.FontOrDefault()) {
        // Letters need a style to refer to, so the first one is made before any is read.
        SetStyle();
    }

    void Read(std::u16string_view text) {
        for (std::size_t i = 0; i < text.size();) {
            const auto unit = static_cast<std::uint32_t>(i);
            if (text[i] == u'<' && settings_.richText) {
                // When this is no tag, the "<" falls through and is drawn like any letter.
                if (const std::optional<Tag> tag = ReadTag(text.substr(i))) {
                    Apply(*tag, unit);
                    i += tag->length;
                    continue;
                }
            }
            const char32_t letter = TakeComposed(text, i);
            // Tested before the zero-width letters, since those include the line feed.
            if (letter == U'\n') {
                Add(letter, unit, 0);
            } else if (!IsZeroWidth(letter)) {
                Add(letter, unit, WidthOf(letter));
            } else if (letter == kZeroWidthSpace) {
                // It gets no letter of its own; the next one that is added carries the permission
                // to break.
                mayBreak_ = true;
            }
        }
        // A letter with code 0 closes every text. Thus even an empty one has a letter and a line,
        // and BreakLines finds an end for the last line.
        Add(0, static_cast<std::uint32_t>(text.size()), 0);
    }

private:
    void Add(char32_t code, std::uint32_t unit, float width) {
        layout_.letters_.push_back({code, unit, style_, width, std::exchange(mayBreak_, false)});
    }

    float WidthOf(char32_t letter) const {
        if (font_ == nullptr) return 0;
        const Style& style = layout_.styles_[style_];
        // Measured at the size in pixels that the glyph is drawn with, then brought back to units.
        return font_->Measure(letter, style.pixels, style.bold, style.italic).advance * style.scale;
    }

    void Apply(const Tag& tag, std::uint32_t unit) {
        // What is closed without being open changes nothing.
        const auto change = [&](auto& open, auto value) {
            if (!tag.closes) {
                open.push_back(value);
            } else if (!open.empty()) {
                open.pop_back();
            }
        };
        const auto count = [&](int& open) { open = std::max(open + (tag.closes ? -1 : 1), 0); };
        switch (tag.kind) {
            case Tag::Kind::Bold:
                count(bold_);
                break;
            case Tag::Kind::Italic:
                count(italic_);
                break;
            case Tag::Kind::Color:
                // A colour that cannot be read still opens an entry, a copy of the current one, so
                // that its closing tag does not remove an outer colour.
                change(colors_, ReadColor(tag.value).value_or(CurrentColor()));
                break;
            case Tag::Kind::Size:
                change(sizes_, ReadSize(tag.value));
                break;
            case Tag::Kind::Box:
                AddBox(tag.value, unit);
                // A box neither opens nor closes anything, and AddBox has restored the style
                // itself.
                return;
        }
        SetStyle();
    }

    void AddBox(std::u16string_view attributes, std::uint32_t unit) {
        const auto read = [&](std::u16string_view name) -> std::optional<float> {
            const std::size_t at = attributes.find(name);
            if (at == std::u16string_view::npos) return std::nullopt;
            return ReadNumber(attributes.substr(at + name.size()));
        };
        const float letters = CurrentSize();
        const float height = read(u"size=").value_or(letters);
        Style box = layout_.styles_[style_];
        // Measured by the letters around it, not by the box: among letters of 20 a box of 50
        // reaches 2.4 below the base line and 47.6 above it.
        box.descent = letters * kBelowBase;
        box.ascent = height - box.descent;
        const std::uint32_t outer = style_;
        AddStyle(box);
        // The width is a multiple of the height: "size=20 width=2" is 40 wide, and without a width
        // the box is square.
        Add(kBox, unit, std::min(height * read(u"width=").value_or(1), kLargestBox));
        // The letters behind the box go on with the style from before it.
        style_ = outer;
    }

    /// Smaller in a text that was made smaller, too.
    float ReadSize(std::u16string_view value) const {
        const std::optional<float> size = ReadNumber(value);
        if (!size) return CurrentSize();
        // Shrinks with the text, but not below the least size unless the tag itself asked for
        // less. With a factor of 0.5 and a least size of 10, 40 becomes 20, 16 becomes 10 and 8
        // stays 8.
        return std::max(*size * layout_.shrink_, std::min(*size, layout_.leastMarkupSize_));
    }
    Color CurrentColor() const { return colors_.empty() ? settings_.color : colors_.back(); }
    float CurrentSize() const {
        return sizes_.empty() ? static_cast<float>(settings_.size) : sizes_.back();
    }

    void SetStyle() {
        Style style;
        const float size = std::max(CurrentSize(), 1.0f);
        const float perUnit = settings_.pixelsPerUnit > 0 ? settings_.pixelsPerUnit : 1;
        style.pixels = std::max(ToInt(std::round(size * perUnit)), 1);
        style.scale = 1 / perUnit;
        // Beyond the largest glyph the scale makes up for the rest: a size of 200 at one pixel per
        // unit uses 128 pixels and a scale of 1.5625.
        if (style.pixels > Font::kLargestSize) {
            style.pixels = Font::kLargestSize;
            style.scale = size / static_cast<float>(Font::kLargestSize);
        }
        const int base = static_cast<int>(settings_.style);
        // Tags can add to the style of the whole text but not take from it.
        style.bold = bold_ > 0 || (base & 1) != 0;
        style.italic = italic_ > 0 || (base & 2) != 0;
        style.color = CurrentColor();
        // Lets coloured parts fade with the whole text. Without an open colour tag the alpha is
        // already that of the settings and must not be applied twice.
        if (!colors_.empty()) style.color.a *= settings_.color.a;
        style.ascent = size;
        if (font_ != nullptr) {
            style.ascent = font_->Ascent(style.pixels) * style.scale;
            style.descent = font_->LineHeight(style.pixels) * style.scale - style.ascent;
        }
        AddStyle(style);
    }

    void AddStyle(const Style& style) {
        style_ = static_cast<std::uint32_t>(layout_.styles_.size());
        layout_.styles_.push_back(style);
    }

    TextLayout& layout_;
    const TextSettings& settings_;
    Font* font_;
    std::uint32_t style_ = 0;
    bool mayBreak_ = false;  // before the next letter
    int bold_ = 0;
    int italic_ = 0;
    std::vector<Color> colors_;
    std::vector<float> sizes_;
};

void TextLayout::Run(std::u16string_view text, const TextSettings& settings, float wrapWidth) {
    styles_.clear();
    letters_.clear();
    lines_.clear();
    hasLongWord_ = isShortened_ = false;
    Reader(*this, settings).Read(text);
    // Without the allowance, a text given exactly its own preferred width could wrap because of
    // rounding. With dots, a long word stays whole here and is cut by Shorten.
    BreakLines(wrapWidth + kRounding, /*keepsWords=*/settings.ellipsis);
}

float TextLayout::WrapWidth(const TextSettings& settings) {
    // A rectangle without a width has not been laid out yet.
    return settings.wrap && settings.extents.x > 0 ? settings.extents.x : kNoWrap;
}

void TextLayout::Fit(std::u16string_view text, TextSettings settings) {
    // The settings are a copy, so the size that is found and the widths tried below do not reach
    // the caller.
    if (settings.bestFit) {
        FitSize(text, settings);
    } else {
        Run(text, settings, WrapWidth(settings));
    }
    if (settings.ellipsis) Shorten(settings);
    const float width = settings.extents.x;
    // When something was cut, a little more width is tried first, and the exact width only if that
    // does not help: for a size of 20 and a width of 100, first 104, then 100. Each try reads the
    // text again, because the dots have overwritten letters.
    for (const float overhang : {kOverhang * static_cast<float>(settings.size), 0.0f}) {
        if (!isShortened_) break;
        settings.extents.x = width + overhang;
        Run(text, settings, WrapWidth(settings));
        Shorten(settings);
    }
    // The layout is shared, so the next text, which may come through Run alone, must not inherit
    // the factor.
    shrink_ = 1;
}

bool TextLayout::Fits(const TextSettings& settings) const {
    // A word that had to be split counts as not fitting, even if its pieces do.
    return !hasLongWord_ && Width() <= settings.extents.x + kRounding &&
           Height(settings.lineSpacing) <= settings.extents.y + kRounding;
}

void TextLayout::FitSize(std::u16string_view text, TextSettings& settings) {
    const int largest = settings.bestFitMax > 0 ? std::max(settings.bestFitMax, settings.bestFitMin)
                                                : settings.size;
    int small = std::min(settings.bestFitMin, largest);
    leastMarkupSize_ = static_cast<float>(small);
    const auto fits = [&](int size) {
        settings.size = size;
        // Without a maximum the size that was set is the largest, and sizes in tags shrink in
        // proportion. With a maximum they stay as written.
        if (settings.bestFitMax <= 0) {
            shrink_ = static_cast<float>(size) / static_cast<float>(largest);
        }
        Run(text, settings, WrapWidth(settings));
        return Fits(settings);
    };
    // Even when the only possible size does not fit, its layout is kept.
    if (fits(largest) || small == largest) return;  // as most texts do
    int tooLarge = largest;
    // The larger bound is known not to fit, the smaller one fits or is the minimum, which is taken
    // in any case. The search ends when they are neighbours: between 10 and 20 it tries 15 first,
    // then 17 or 12.
    while (small + 1 < tooLarge) {
        const int middle = small + (tooLarge - small) / 2;
        (fits(middle) ? small : tooLarge) = middle;
    }
    // The last try may have been a size that was too large, so the layout is made again with the
    // chosen one.
    fits(small);
}

void TextLayout::BreakLines(float wrapWidth, bool keepsWords) {
    std::size_t begin = 0;
    std::size_t mayBreak = 0;  // the last place in this line where the next one could begin
    float width = 0;
    float seen = 0;  // up to the last letter that is no space
    float seenAtBreak = 0;
    // Behind the last no-break space: a line without a better place breaks there, not in a word.
    std::size_t lastResort = 0;
    float seenAtLastResort = 0;
    // Ends the line and starts the next at the same letter. All measures begin anew, because they
    // count from the start of a line.
    const auto next = [&](std::size_t end, float lineWidth) {
        EndLine(begin, end, lineWidth);
        begin = mayBreak = lastResort = end;
        width = seen = seenAtBreak = 0;
    };
    for (std::size_t i = 0; i < letters_.size(); ++i) {
        const Letter& letter = letters_[i];
        if (letter.code == U'\n' || letter.code == 0) {
            // The letter that ends a line belongs to it. Blanks before it count in the width here,
            // unlike those at a wrapped end.
            next(i + 1, width);
            continue;
        }
        // The first letter of a line is no place to break, as that would leave an empty line.
        if (i > begin &&
            (letter.mayBreakBefore || MayBreakBetween(letters_[i - 1].code, letter.code))) {
            mayBreak = i;
            // Taken before this letter is added, and without the blanks in front of it, which hang
            // over the end.
            seenAtBreak = seen;
        }
        const bool isSpace = IsSpace(letter.code);
        // The first letter stays however narrow the line is; otherwise the loop could not move on.
        // Blanks do not cause a break.
        if (!isSpace && i > begin && width + letter.width > wrapWidth) {
            if (mayBreak == begin) {
                hasLongWord_ = true;
                mayBreak = lastResort;
                seenAtBreak = seenAtLastResort;
            }
            if (mayBreak > begin) {
                next(mayBreak, seenAtBreak);
                // The loop's increment leads back to the first letter of the new line, whose
                // widths are then summed again. The start has moved forward, so this ends.
                i = begin - 1;  // the letters since then stand in the new line
                continue;
            }
            // Splits the word before this letter, which is then counted as the first of the new
            // line. If words are kept, the line grows beyond the width.
            if (!keepsWords) next(i, seen);
        }
        // The width is noted before the no-break space is added, so a line that breaks here ends
        // without it.
        if (letter.code == U'\u00A0') {
            lastResort = i + 1;
            seenAtLastResort = seen;
        }
        width += letter.width;
        if (!isSpace) seen = width;
    }
}

void TextLayout::Shorten(const TextSettings& settings) {
    const Vector2 room = settings.extents;
    if (room.x <= 0 || room.y <= 0) return;  // it has not been laid out yet
    std::size_t count = 0;
    float height = 0;
    for (; count < lines_.size(); ++count) {
        const float own = lines_[count].Height();
        // The first line always stays, and a further one may stick out by a fifth of its height.
        // With lines of 20 a third one needs 40 + 16 = 56.
        if (count > 0 && height + own * (1 - kOverhang) > room.y) break;
        height += own * settings.lineSpacing;
    }
    const bool isCut = count < lines_.size();
    lines_.resize(count);
    for (Line& line : lines_) {
        // When lines were dropped, the last one left gets dots even if it is narrow enough, to
        // show that text is missing.
        if (line.width <= room.x + kRounding && !(isCut && &line == &lines_.back())) continue;
        ShortenLine(line, room.x, settings.FontOrDefault());
        isShortened_ = true;
    }
}

void TextLayout::ShortenLine(Line& line, float width, Font* font) {
    constexpr std::uint32_t kDots = 3;
    const auto dotWidth = [&](std::uint32_t letter) {
        const Style& style = styles_[letters_[letter].style];
        if (font == nullptr) return 0.0f;
        return font->Measure(U'.', style.pixels, style.bold, style.italic).advance * style.scale;
    };
    // Each dot takes the place of a letter that goes; behind them is at least the end of the text.
    const auto lastStart = static_cast<std::uint32_t>(letters_.size() - 1 - kDots);
    // With three letters or fewer the subtraction above wraps around, so the count is tested
    // first. "Hello" has six letters with its end, so the dots start at 2 at the latest: "He...".
    if (letters_.size() <= kDots || lastStart < line.begin) return;
    std::uint32_t start = line.begin;
    float before = 0;  // the width of the letters that stay
    float seen = 0;
    for (std::uint32_t i = line.begin; i < line.end && i <= lastStart; ++i) {
        // The dots are measured in the style of the letter they would replace. If they do not even
        // fit at the front, they stand there all the same.
        if (before + kDots * dotWidth(i) > width) break;
        // Dots do not follow a blank: "Hello world" becomes "Hello...", as they start on the blank
        // itself.
        if (i == line.begin || !IsSpace(letters_[i - 1].code)) {
            start = i;
            seen = before;
        }
        before += letters_[i].width;
    }
    line.end = start + kDots;
    line.width = seen;
    for (std::uint32_t i = start; i < line.end; ++i) {
        // Only code and width change. The dot keeps the unit and style of the letter, so it has
        // vertices of its own and the right look.
        letters_[i].code = U'.';
        letters_[i].width = dotWidth(i);
        line.width += letters_[i].width;
    }
}

void TextLayout::EndLine(std::size_t begin, std::size_t end, float width) {
    Line line{static_cast<std::uint32_t>(begin), static_cast<std::uint32_t>(end), width, 0, 0};
    // What ends a line makes it no higher, unless it stands there alone.
    const char32_t last = letters_[end - 1].code;
    // Only the local end moves; the line stored above still includes the closing letter. In
    // "a\n\nb" the middle line has nothing else and takes its height from the line feed.
    if (end - begin > 1 && (last == U'\n' || last == 0)) --end;
    const Style* style = nullptr;
    for (std::size_t i = begin; i < end; ++i) {
        // Neighbours mostly share a style, which then needs no second comparison.
        if (style == &styles_[letters_[i].style]) continue;
        style = &styles_[letters_[i].style];
        line.ascent = std::max(line.ascent, style->ascent);
        line.descent = std::max(line.descent, style->descent);
    }
    lines_.push_back(line);
}

float TextLayout::Width() const {
    float width = 0;
    for (const Line& line : lines_) width = std::max(width, line.width);
    return width;
}

float TextLayout::Height(float lineSpacing) const {
    float height = 0;
    for (const Line& line : lines_) height += line.Height() * lineSpacing;
    // Spacing lies between lines.
    return lines_.empty() ? 0 : height + lines_.back().Height() * (1 - lineSpacing);
}

}  // namespace engine
