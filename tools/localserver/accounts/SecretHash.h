#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace game::server {

/// A slow hash with a salt of its own, as text.
std::string HashSecret(std::string_view secret);
bool IsSecretOf(std::string_view hash, std::string_view secret);

/// A number above 0 that nobody can guess.
std::int64_t NewToken();
/// 32 letters and digits that nobody can guess.
std::string NewWord();
/// Takes the same time wherever the two differ.
bool IsSameSecret(std::string_view one, std::string_view other);

}  // namespace game::server
