#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/SharedBytes.h"

namespace game {

/// Operations on whole files and folders. Any thread. What the file system refuses is thrown; a
/// missing file is an ordinary answer, except for `GetByteFromPath`.
class QFileUtils {
public:
    static bool Exists(const std::string& fileName);
    static bool ExistsDir(const std::string& dirName);

    /// With all missing folders above it. Always true.
    static bool CreateDir(const std::string& dirName);
    /// An empty one, unless it is there. Always true.
    static bool CreateFile(const std::string& fileName);

    static std::optional<engine::SharedBytes> ReadBinary(const std::string& fileName);
    static engine::SharedBytes GetByteFromPath(const std::string& imagePaths);

    /// Replaces the content of a file that is already there, whole or not at all; false without
    /// one.
    static bool WriteBytes(const std::string& fileName, std::string_view bytes);

    static bool DeleteFile(const std::string& fileName);
    /// Removes an empty folder; a full one only with `onlyDir`, then with all that is in it.
    static bool DeleteDir(const std::string& dir, bool onlyDir);
};

}  // namespace game
