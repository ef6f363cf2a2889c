#pragma once

#include <string>
#include <string_view>

namespace engine {

/// The MD5 digest as 32 lower-case hexadecimal digits, for services and tables that ask for it. It
/// protects nothing. Any thread.
std::string Md5(std::string_view bytes);

}  // namespace engine
