#pragma once

#include "core/frame/Singleton.h"
#include "resource/bundles/ZipIDConfig.h"
#include "update/download/DownloadManager.h"

namespace game {

/// The step of the start that downloads what the hot-fix check or a repair has found, and then
/// makes the server's version the installed one.
class ExecuteHotFixManager : public Singleton<ExecuteHotFixManager> {
public:
    /// `EVENT_HOT_COMP` follows; inside the call when there is nothing to download.
    void Execute();

private:
    friend class Singleton<ExecuteHotFixManager>;
    ExecuteHotFixManager() = default;

    void ExecuteDown();
    /// The update may have been put right, replaced or withdrawn since. What it has brought so far
    /// is kept, as far as it fits.
    void StartOver();
    void AwaitCheck();
    void CompHotfix();
    void InstallUpdate();
    void EndRepair();
    void End();

    DownloadManager::Source source_;
    ZipIDConfig::DiffList missing_;
};

}  // namespace game
