#pragma once

#include <string>
#include <vector>

#include "core/frame/Singleton.h"

namespace game {

/// The bundles that a repair has found damaged or missing, until they are here. Those that it could
/// not get are tried again at the next start. Any thread.
class DownloadFailManager : public Singleton<DownloadFailManager> {
public:
    /// Returns false, with a log line, when the list cannot be written.
    bool AddFailFile(const std::string& bundle);
    /// Each one once, in the order of failing.
    std::vector<std::string> GetFailFileList() const;
    /// Returns false like `AddFailFile`; the list is then the old one.
    bool SetFailFileList(const std::vector<std::string>& bundles);
    void ClearFailFile();

private:
    friend class Singleton<DownloadFailManager>;
    DownloadFailManager() = default;
};

}  // namespace game
