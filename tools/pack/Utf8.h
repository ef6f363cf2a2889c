#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace game::pack {

/// Takes the first character off the text. Nothing, and no change, when the text is empty or does
/// not begin with a whole character of UTF-8.
std::optional<char32_t> TakeCharacter(std::string_view& text);
void AppendCharacter(char32_t character, std::string& text);

}  // namespace game::pack
