#pragma once

#include <chrono>
#include <filesystem>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "localserver/web/WebServer.h"

namespace game::server {

class Control;

/// The file server: offers a package below /hot/, and the updates that were put over it. Parts of a
/// file can be asked for. Any thread.
class PackageFiles {
public:
    /// Adds the orders "offer" and "downloads". The folder may be empty.
    PackageFiles(WebServer& web, Control& control, const std::string& packageFolder);

    /// Of the newest update, else of the package; -1 when they tell none.
    int DataVersion() const;

private:
    std::optional<std::string> Read(const std::filesystem::path& path) const;
    std::string Answer(const std::string& path);

    const std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
    mutable std::mutex mutex_;                    // guards all below
    std::vector<std::filesystem::path> folders_;  // the newest last
    std::string downloads_;                       // since the order last asked for them
};

}  // namespace game::server
