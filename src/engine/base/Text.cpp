#include "engine/base/Text.h"

#include <algorithm>
#include <cstdint>

namespace engine {

namespace {

constexpr char32_t kBroken = 0xFFFD;

/// Takes one character from the front; of a broken one, as many bytes as belong together.
char32_t TakeCharacter(std::string_view& text) {
    const auto byte = [&](std::size_t i) {
        return i < text.size() ? static_cast<std::uint8_t>(text[i]) : 0u;
    };
    const unsigned first = byte(0);
    const std::size_t length = first < 0x80 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
    char32_t character = first;
    std::size_t used = 1;
    if (length > 1) {
        // The second byte may not make the character one that has a shorter form, a surrogate, or
        // one beyond the last.
        const unsigned least = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
        const unsigned most = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
        character = first & (0x7Fu >> length);
        bool good = first >= 0xC2 && first <= 0xF4 && byte(1) >= least && byte(1) <= most;
        while (good && used < length) {
            character = character << 6 | (byte(used) & 0x3F);
            ++used;
            good = used == length || (byte(used) & 0xC0) == 0x80;
        }
        if (!good) character = kBroken;
    }
    text.remove_prefix(used);
    return character;
}

void AppendUtf8(std::string& text, char32_t character) {
    const auto append = [&](char32_t byte) { text += static_cast<char>(byte); };
    const auto tail = [&](int shift) { append(0x80 | ((character >> shift) & 0x3F)); };
    if (character < 0x80) {
        append(character);
    } else if (character < 0x800) {
        append(0xC0 | character >> 6);
        tail(0);
    } else if (character < 0x10000) {
        append(0xE0 | character >> 12);
        tail(6);
        tail(0);
    } else {
        append(0xF0 | character >> 18);
        tail(12);
        tail(6);
        tail(0);
    }
}

constexpr std::string_view kWideSpaces[] = {"\u0085", "\u00A0", "\u1680", "\u2000", "\u2001",
                                            "\u2002", "\u2003", "\u2004", "\u2005", "\u2006",
                                            "\u2007", "\u2008", "\u2009", "\u200A", "\u2028",
                                            "\u2029", "\u202F", "\u205F", "\u3000"};

/// How many bytes of white space stand at that end of the text.
template <class IsAtEnd>
std::size_t SpaceAt(char outermost, const IsAtEnd& isAtEnd) {
    if (outermost == ' ' || (outermost >= '\t' && outermost <= '\r')) return 1;
    if (static_cast<std::uint8_t>(outermost) < 0x80) return 0;
    const auto found = std::ranges::find_if(kWideSpaces, isAtEnd);
    return found == std::end(kWideSpaces) ? 0 : found->size();
}

}  // namespace

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    while (!text.empty()) {
        const char32_t character = TakeCharacter(text);
        if (character < 0x10000) {
            units += static_cast<char16_t>(character);
        } else {
            units += static_cast<char16_t>(0xD7C0 + (character >> 10));
            units += static_cast<char16_t>(0xDC00 | (character & 0x3FF));
        }
    }
    return units;
}

std::string ToUtf8(std::u16string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        char32_t character = text[i];
        if (character >= 0xD800 && character < 0xE000) {
            const char16_t next = i + 1 < text.size() ? text[i + 1] : u'\0';
            if (character < 0xDC00 && next >= 0xDC00 && next < 0xE000) {
                character = ((character - 0xD7C0) << 10) + (next - 0xDC00u);
                ++i;
            } else {
                character = kBroken;
            }
        }
        AppendUtf8(bytes, character);
    }
    return bytes;
}

std::string_view Trimmed(std::string_view text) {
    while (!text.empty()) {
        const std::size_t space =
            SpaceAt(text.front(), [&](std::string_view each) { return text.starts_with(each); });
        if (space == 0) break;
        text.remove_prefix(space);
    }
    while (!text.empty()) {
        const std::size_t space =
            SpaceAt(text.back(), [&](std::string_view each) { return text.ends_with(each); });
        if (space == 0) break;
        text.remove_suffix(space);
    }
    return text;
}

std::u16string_view Trimmed(std::u16string_view text) {
    while (!text.empty() && IsWhiteSpace(text.front())) text.remove_prefix(1);
    while (!text.empty() && IsWhiteSpace(text.back())) text.remove_suffix(1);
    return text;
}

bool IsWhiteSpace(char16_t unit) { return Trimmed(ToUtf8({&unit, 1})).empty(); }

std::string Replaced(std::string_view text, std::string_view part, std::string_view replacement) {
    std::string result;
    for (std::size_t at; !part.empty() && (at = text.find(part)) != std::string_view::npos;) {
        result.append(text.substr(0, at)).append(replacement);
        text.remove_prefix(at + part.size());
    }
    return result.append(text);
}

std::string Lowered(std::string_view text) {
    std::string result(text);
    for (char& letter : result) {
        if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    }
    return result;
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (std::size_t end; (end = text.find(separator)) != std::string_view::npos;) {
        pieces.push_back(text.substr(0, end));
        text.remove_prefix(end + 1);
    }
    pieces.push_back(text);
    return pieces;
}

std::string_view WithoutMark(std::string_view text) {
    if (text.starts_with("\uFEFF")) text.remove_prefix(3);
    return text;
}

}  // namespace engine
