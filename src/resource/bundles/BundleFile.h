#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/Bundle.h"
#include "engine/base/SharedBytes.h"
#include "engine/system/Files.h"
#include "resource/tables/HotFixFileTableManager.h"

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
        engine::SharedBytes bytes;    // no longer scrambled
        engine::Bundle::Ready ready;  // only if somebody has seen to it
        std::string error;            // empty on success
    };
    /// A file that the table lists with another hash is left alone. Any thread.
    Content Read() const;
    /// Reads and opens it under its path; null, with a log line, when that fails.
    engine::Bundle* Open() const;
    static engine::Bundle* Open(const std::string& path, Content content);

    const std::string& Path() const { return path_; }

    /// Tells the player that files are damaged, and has the next start repair them. Main thread.
    static void AskForRepair();
    /// The same, if that bundle is one of the game's.
    static void NoteUnreadable(const std::string& path);
    static constexpr char kRepairKey[] = "needs_repair";

private:
    void SetListed(const HotFixFileTableManager::Info& table, std::string_view bundlePath);
    bool IsAsListed(std::string_view bytes, const engine::FileStamp& stamp) const;

    std::string path_;                // as it was asked for
    std::vector<std::string> files_;  // the first good one is taken
    HotFixFileTableManager::Info table_;
    const HotFixFileTableInfo::Bundle* listed_ = nullptr;  // in that table, if it is
    std::string refusal_;                                  // why there is no file
};

}  // namespace game
