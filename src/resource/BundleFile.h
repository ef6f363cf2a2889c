#pragma once

#include <string>
#include <vector>

#include "engine/asset/Bundle.h"
#include "engine/base/SharedBytes.h"

namespace game {

/// Where a bundle lies, and what the resource table says of it. Bundles come only out of the
/// package and the data folder, whatever a table, the server or a script names.
class BundleFile {
public:
    /// A bundle of the content update: the downloaded one, or that of the package.
    static BundleFile Hot(const std::string& bundlePath);
    /// A file or an address.
    static BundleFile Named(const std::string& path);

    struct Content {
        engine::SharedBytes bytes;  // no longer scrambled
        std::string error;          // empty on success
    };
    /// A file that the table lists with another hash is left alone. Any thread.
    Content Read() const;
    /// Reads and opens it under its path; null, with a log line, when that fails.
    engine::Bundle* Open() const;
    static engine::Bundle* Open(const std::string& path, Content content);

    const std::string& Path() const { return path_; }

private:
    std::string path_;                // as it was asked for
    std::vector<std::string> files_;  // the first good one is taken
    std::string hash_;                // empty when the table does not list it
    std::string refusal_;             // why there is no file
};

}  // namespace game
