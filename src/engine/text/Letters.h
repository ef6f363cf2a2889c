#pragma once

#include <cstddef>
#include <string_view>

// What line breaking and drawing must know of single letters.
namespace engine {

/// The letter at `unit`, which is moved behind it. Half a surrogate pair is U+FFFD.
char32_t TakeLetter(std::u16string_view text, std::size_t& unit);

/// The one letter that a letter and a combining mark behind it make, "é"; 0 when there is none.
char32_t Compose(char32_t letter, char32_t mark);
/// The letter at `unit` with all marks behind it that can be composed with it.
char32_t TakeComposed(std::u16string_view text, std::size_t& unit);

/// Emoji and other pictures, also those that Unicode has not assigned yet, and key caps.
bool IsPictograph(char32_t letter);
/// Moves behind the pictograph at `unit` with all that belongs to it: its variant and colour,
/// further ones that are joined to it, the rest of a flag.
void SkipPictograph(std::u16string_view text, std::size_t& unit);

/// White space that a line may be broken behind.
bool IsSpace(char32_t letter);
/// True for control and zero-width characters, which get no glyph.
bool IsZeroWidth(char32_t letter);
/// Whether all letters of the text are such ones.
bool IsZeroWidth(std::string_view text);
/// Whether a new line may begin between two letters that stand side by side.
bool MayBreakBetween(char32_t left, char32_t right);

}  // namespace engine
