#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/SharedBytes.h"

namespace engine {

/// Another one after each change of a file.
struct FileStamp {
    std::uint64_t node = 0;
    std::int64_t changedNanoseconds = 0;  // by the machine's date

    friend bool operator==(const FileStamp&, const FileStamp&) = default;
};

/// All bytes of a file; nothing when it cannot be read. Any thread.
std::optional<SharedBytes> ReadFile(const std::string& path, FileStamp* stamp = nullptr);

/// Puts a new file in the place of an old one, whole or not at all, and on the disk when this
/// returns. Throws `std::system_error` with the path. Not two threads for one file at a time.
void WriteFile(const std::string& path, std::string_view bytes);

}  // namespace engine
