/*
 * Decodes UTF-16 into whole letters and answers what line breaking and drawing ask about them. The
 * functions that take or skip letters move the caller's index behind what they have read, so a
 * loop over a text ends by itself. Composing and skipping build on the plain decoder and look
 * ahead with a second index. The tests on letters are ranges or lookups in utf8proc and keep no
 * state between calls.
 */
#include "engine/text/Letters.h"

#include <utf8proc.h>

#include <cstdint>
#include <string>

#include "engine/base/Text.h"

namespace engine {

namespace {

// Marks that belong to what stands before or behind them.
constexpr std::u32string_view kNeverFirst = U"，。、；：？！）》」』】〕〉”’…—·～％々ー!),.:;?]}%";
constexpr std::u32string_view kNeverLast = U"（《「『【〔〈“‘([{";

constexpr bool IsWithin(char32_t letter, char32_t first, char32_t last) {
    return letter >= first && letter <= last;
}

/// Letters that are words of their own, and images within the text.
bool StandsAlone(char32_t letter) {
    return IsWithin(letter, 0x2E80, 0xA4CF) || IsWithin(letter, 0xAC00, 0xD7A3) ||
           IsWithin(letter, 0xF900, 0xFAFF) || IsWithin(letter, 0xFE30, 0xFE4F) ||
           IsWithin(letter, 0xFF00, 0xFFEF) || letter >= 0x1F000;
}

}  // namespace

// The index must be below the size of the text. A pair gives ten bits each: D83D DE42 becomes
// 0x10000 + (0x3D << 10) + 0x242 = 0x1F642.
char32_t TakeLetter(std::u16string_view text, std::size_t& unit) {
    const char32_t first = text[unit++];
    if (!IsWithin(first, 0xD800, 0xDFFF)) return first;
    if (first >= 0xDC00 || unit == text.size()) return 0xFFFD;
    const char32_t second = text[unit];
    // Only the first unit is used up, so the second is read as a letter of its own next time.
    if (!IsWithin(second, 0xDC00, 0xDFFF)) return 0xFFFD;
    ++unit;
    return 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00);
}

char32_t Compose(char32_t letter, char32_t mark) {
    constexpr char32_t kFirstMark = 0x300;
    if (mark < kFirstMark) return 0;
    const utf8proc_category_t category = utf8proc_category(static_cast<std::int32_t>(mark));
    if (category != UTF8PROC_CATEGORY_MN && category != UTF8PROC_CATEGORY_MC) return 0;
    std::int32_t pair[] = {static_cast<std::int32_t>(letter), static_cast<std::int32_t>(mark)};
    constexpr auto kOptions = static_cast<utf8proc_option_t>(UTF8PROC_COMPOSE | UTF8PROC_STABLE);
    // The pair is rewritten in place, and a length of one means that both have merged: e and
    // U+0301 become U+00E9.
    const bool isOne = utf8proc_normalize_utf32(pair, 2, kOptions) == 1;
    return isOne ? static_cast<char32_t>(pair[0]) : 0;
}

char32_t TakeComposed(std::u16string_view text, std::size_t& unit) {
    char32_t letter = TakeLetter(text, unit);
    // The second index runs ahead, and the caller's follows only when the mark was composed. A
    // letter that does not fit is left for the next call.
    for (std::size_t next = unit; next < text.size(); unit = next) {
        const char32_t composed = Compose(letter, TakeLetter(text, next));
        if (composed == 0) break;
        letter = composed;
    }
    return letter;
}

bool IsPictograph(char32_t letter) {
    constexpr char32_t kKeyCap = 0x20E3;
    return letter == kKeyCap || IsWithin(letter, 0x1F000, 0x1FFFF) ||
           utf8proc_get_property(static_cast<std::int32_t>(letter))->boundclass ==
               UTF8PROC_BOUNDCLASS_EXTENDED_PICTOGRAPHIC;
}

void SkipPictograph(std::u16string_view text, std::size_t& unit) {
    constexpr char32_t kJoiner = 0x200D;
    char32_t last = TakeLetter(text, unit);
    for (std::size_t next = unit; next < text.size(); unit = next) {
        const char32_t letter = TakeLetter(text, next);
        // This form of the break test sees two letters and no history, so what stands behind a
        // joiner has to be held together here.
        if (last != kJoiner && utf8proc_grapheme_break(static_cast<std::int32_t>(last),
                                                       static_cast<std::int32_t>(letter))) {
            break;
        }
        last = letter;
    }
}

bool IsSpace(char32_t letter) {
    return letter == U' ' || letter == U'\t' || letter == 0x3000 || letter == 0x1680 ||
           letter == 0x205F || (IsWithin(letter, 0x2000, 0x200A) && letter != 0x2007);
}

bool IsZeroWidth(char32_t letter) {
    // A line feed counts as well, so whoever treats it as a letter must test for it first. The tab
    // is left out because it is a space.
    return (letter < 0x20 && letter != U'\t') || IsWithin(letter, 0x7F, 0x9F) || letter == 0xAD ||
           IsWithin(letter, 0x200B, 0x200F) || IsWithin(letter, 0x2028, 0x202E) ||
           IsWithin(letter, 0x2060, 0x206F) || IsWithin(letter, 0xFE00, 0xFE0F) ||
           letter == 0xFEFF || IsWithin(letter, 0xE0000, 0xE0FFF);
}

bool IsZeroWidth(std::string_view text) {
    const std::u16string units = ToUtf16(text);
    for (std::size_t unit = 0; unit < units.size();) {
        if (!IsZeroWidth(TakeLetter(units, unit))) return false;
    }
    return true;
}

bool MayBreakBetween(char32_t left, char32_t right) {
    if (IsSpace(right)) return false;  // it hangs over the end of the line
    // Of several blanks in a row only the last can be broken behind, since the test above comes
    // first.
    if (IsSpace(left)) return true;
    const auto isIn = [](std::u32string_view marks, char32_t letter) {
        return marks.find(letter) != std::u32string_view::npos;
    };
    // A line may begin between 中 and a, but not between 中 and 。, nor between two Latin letters.
    return (StandsAlone(left) || StandsAlone(right)) && !isIn(kNeverFirst, right) &&
           !isIn(kNeverLast, left);
}

}  // namespace engine
