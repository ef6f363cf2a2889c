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

}  // namespace game::server
