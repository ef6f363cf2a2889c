#pragma once

#include <chrono>
#include <string>

#include "core/jobs/BaseThreadEvent.h"
#include "update/download/DownloadFolders.h"
#include "update/download/TransferStatus.h"

namespace game {

/// What the workers of both downloaders share: a job's states, and the wait for its folder.
class DownloadWorker : public BaseThreadEvent {
protected:
    using Clock = std::chrono::steady_clock;
    enum class eThreadCheckDirState { None, WaitCreate, Has, Downing };

    /// The main thread writes the line.
    static void LogError(std::string text);

    /// False while `folder_` is still to be created. A folder that cannot be ends the job.
    bool CheckFolder(DownloadFolders& folders);
    virtual void Finish(const TransferResult& result) = 0;

    eThreadCheckDirState state_ = eThreadCheckDirState::None;
    std::string folder_;
};

}  // namespace game
