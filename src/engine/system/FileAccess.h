#pragma once

#include <string>
#include <string_view>

namespace engine {

/// Which files may be read for scripts, be it to look at them or to send them away: those of the
/// game, and those that the platform has handed over, such as a recording. Any thread.
class FileAccess {
public:
    /// A file of the installed package or of the data folder.
    static bool IsOwn(std::string_view path);
    static bool IsAllowed(const std::string& path);
    /// Lasts until the client ends.
    static void HandOver(const std::string& path);
};

}  // namespace engine
