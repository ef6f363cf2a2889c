#include "pack/Utf8.h"

#include <cstddef>

namespace game::pack {

std::optional<char32_t> TakeCharacter(std::string_view& text) {
    if (text.empty()) return std::nullopt;
    const auto first = static_cast<unsigned char>(text.front());
    const std::size_t length = first < 0x80 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
    constexpr char32_t kSmallest[] = {0, 0, 0x80, 0x800, 0x10000};
    if ((first >= 0x80 && first < 0xC2) || first > 0xF4 || length > text.size())
        return std::nullopt;
    char32_t character = length == 1 ? first : first & 0x7Fu >> length;
    for (std::size_t i = 1; i < length; ++i) {
        const auto next = static_cast<unsigned char>(text[i]);
        if ((next & 0xC0u) != 0x80) return std::nullopt;
        character = character << 6 | (next & 0x3Fu);
    }
    const bool isHalf = character >= 0xD800 && character < 0xE000;  // of a pair in UTF-16
    if (character < kSmallest[length] || character > 0x10FFFF || isHalf) return std::nullopt;
    text.remove_prefix(length);
    return character;
}

void AppendCharacter(char32_t character, std::string& text) {
    if (character < 0x80) {
        text += static_cast<char>(character);
        return;
    }
    const int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    constexpr int kMarks[] = {0, 0xC0, 0xE0, 0xF0};
    text += static_cast<char>(kMarks[more] | static_cast<int>(character >> (6 * more)));
    for (int i = more; i-- > 0;) {
        text += static_cast<char>(0x80 | static_cast<int>(character >> (6 * i) & 0x3F));
    }
}

}  // namespace game::pack
