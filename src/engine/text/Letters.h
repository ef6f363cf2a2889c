#pragma once

#include <cstddef>
#include <string_view>

// What line breaking and drawing must know of single letters.
namespace engine {

/// The letter at `unit`, which is moved behind it. Half a surrogate pair is U+FFFD.
char32_t TakeLetter(std::u16string_view text, std::size_t& unit);

/// The one letter that a letter and a combining mark behind it make, "é"; 0 when there is none.
char32_t Compose(char32_t letter, char32_t mark);

/// White space that a line may be broken behind.
bool IsSpace(char32_t letter);
/// True for control and zero-width characters, which get no glyph.
bool IsZeroWidth(char32_t letter);
/// Whether a new line may begin between two letters that stand side by side.
bool MayBreakBetween(char32_t left, char32_t right);

}  // namespace engine
