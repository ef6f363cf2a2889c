#pragma once

#include "core/frame/Singleton.h"
#include "platform/proxy/JsonObject.h"

namespace game {

/// Picks the data version that this package should play with, where the account service offers
/// several, and drops updates that were made for another one.
class ResetHotfixManager : public Singleton<ResetHotfixManager> {
public:
    void ParseHotfixData(const JsonObject& reply);

    /// Deletes all downloads when a package with newer data or of another game version has been
    /// installed over them: no comparison would find those that it has outdated, and its own
    /// bundles need not be those that the table of an update lists. Call it before any bundle is
    /// loaded. Returns false, with a log line, when a file could not be deleted.
    static bool DropOlderDownloads();

private:
    friend class Singleton<ResetHotfixManager>;
    ResetHotfixManager() = default;

    static void Choose(const JsonObject& reply);
    static void ResetData();
};

}  // namespace game
