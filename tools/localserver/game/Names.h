#pragma once

#include <string>
#include <string_view>

namespace game::server {

/// Leaves out the blanks at both ends.
std::string Trimmed(std::string_view text);

/// False for a text with control characters, characters of no width, or blanks other than a plain
/// space: it could pass for another one.
bool IsPlain(std::string_view text);

}  // namespace game::server
