#include "update/download/DownloadWorker.h"

#include <utility>

#include "core/jobs/ThreadEventHelperManager.h"

namespace game {

void DownloadWorker::LogError(std::string text) {
    ThreadEventHelperManager::Instance().AddErrorLog(std::move(text));
}

bool DownloadWorker::CheckFolder(DownloadFolders& folders) {
    if (folders.IsWaitingForDir(folder_)) return false;
    if (folders.CheckHasDir(folder_)) {
        state_ = eThreadCheckDirState::Has;
    } else {
        Finish({TransferStatus::PipelineFailure, FailureCause::Storage});
    }
    return true;
}

}  // namespace game
