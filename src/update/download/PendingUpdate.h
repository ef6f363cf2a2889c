#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "resource/bundles/ZipIDConfig.h"
#include "resource/tables/HotFixFileTableInfo.h"

namespace game {

/// The bundles of an update that is not complete yet. They lie in a folder of their own, each with
/// its hash in its name, so the installed version stays whole whatever becomes of the update.
///
/// When the last one is there, the update becomes the installed version in one step: a file notes
/// that it is complete. Only then are the bundles and their table moved, and what a kill interrupts
/// there the next start finishes.
class PendingUpdate {
public:
    /// Where a bundle waits.
    static std::string FileOf(const std::string& bundlePath, const std::string& hash);
    /// Deletes what earlier updates have left and the one to this table does not bring. Returns
    /// false, with a log line, when a file stays.
    static bool DropOutdated(const HotFixFileTableInfo& table);
    /// What is left to be downloaded of a list.
    static ZipIDConfig::DiffList Missing(const std::vector<std::string>& list,
                                         const HotFixFileTableInfo& table);

    /// Makes the update the installed version. Returns false, with a log line, when a file could
    /// not be written; it may then be called again.
    static bool Install(const HotFixFileTableInfo& table, std::int32_t version);
    /// At the start, before any bundle is loaded: ends an installation that was interrupted.
    /// Returns false like `Install`.
    static bool FinishInstall();
    static void Drop();
};

}  // namespace game
