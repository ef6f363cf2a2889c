#pragma once

#include <string>

namespace engine {

/// The bytes of a text in Base64 with its padding; empty for any other text. Any thread.
std::string FromBase64(const std::string& text);

}  // namespace engine
