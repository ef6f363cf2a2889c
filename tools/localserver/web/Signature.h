#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

namespace game::server {

/// The digest in hexadecimal digits.
std::string Md5(std::string_view text);

/// Whether the last member is the sign over all before it, as whoever knows the salt makes it.
bool IsSigned(const nlohmann::ordered_json& parameters, std::string_view salt);

}  // namespace game::server
