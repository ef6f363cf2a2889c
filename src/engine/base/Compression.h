#pragma once

#include <cstddef>
#include <string_view>

#include "engine/base/SharedBytes.h"

namespace engine {

/// The content of a zstd stream, which has to be exactly `size` bytes long, else `DataError` is
/// thrown. Allocates that much before it reads the stream. Any thread.
SharedBytes Decompress(std::string_view stream, std::size_t size);

}  // namespace engine
