#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/SharedBytes.h"

namespace engine {

/// All bytes of a file; nothing when it cannot be read. Any thread.
std::optional<SharedBytes> ReadFile(const std::string& path);

/// Puts a new file in the place of an old one, whole or not at all, and on the disk when this
/// returns. Throws `std::system_error` with the path. Not two threads for one file at a time.
void WriteFile(const std::string& path, std::string_view bytes);

}  // namespace engine
