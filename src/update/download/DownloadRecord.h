#pragma once

#include <string>
#include <vector>

#include "resource/bundles/PathMap.h"

namespace game {

/// "hot_fix_down.txt": the bundles that updates have downloaded, each with the hash that it had. It
/// lets an interrupted update go on where it stopped. Any thread.
class DownloadRecord {
public:
    static std::string Path();

    /// Returns the hashes by bundle path; the last line of a path counts. A file with outdated
    /// lines is rewritten without them.
    static PathMap<std::string> ParseDownData();
    /// For bundles that are no longer what they were. Returns false like `Append`.
    static bool Forget(const std::vector<std::string>& paths);
    /// Appends whole lines to this record or one like it. Returns false, with a log line, when they
    /// cannot be written.
    static bool Append(const std::string& file, const std::string& lines);
};

}  // namespace game
