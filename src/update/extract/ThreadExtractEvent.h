#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "core/jobs/BaseThreadEvent.h"
#include "core/jobs/BaseThreadEventHelper.h"
#include "update/download/DownloadData.h"

namespace game {

/// A worker that unpacks archives into the folder of downloaded bundles.
class ThreadExtractEvent : public BaseThreadEvent {
public:
    bool OnUpdate() override;
    /// After a damaged entry or a failed write.
    void Reset() override;

private:
    std::shared_ptr<DownloadInfo> archive_;
};

/// Turns what the workers have done into events, once per frame: `EVENT_HOT_FIX_WRITE_FILE_NOTIFY`
/// and `EVENT_HOT_FIX_COMP_ONE_EXTRACT` with the numbers of files and archives, and
/// `EVENT_HOT_FIX_DOWNLOAD_FAIL` with an archive that could not be unpacked.
class ThreadExtractEventHelper
    : public BaseThreadEventHelper<ThreadExtractEvent, ThreadExtractEventHelper> {
public:
    void SetEventNum(int num) { eventNum_ = num; }
    int eventNum() const override { return eventNum_; }
    /// The archive is in its `bytes`.
    void AddEvent(std::shared_ptr<DownloadInfo> info);
    void Remove() override;
    bool OnUpdateCheck() override;

    // For the workers.
    std::shared_ptr<DownloadInfo> GetZipInfo();
    void AddWrittenFile(std::string bundle);
    void SetCompOneZipExtract();
    void SetFailed(const std::string& archive);

private:
    friend class Singleton<ThreadExtractEventHelper>;
    ThreadExtractEventHelper() = default;

    struct Done {
        std::vector<std::string> bundles;
        int archives = 0;
        std::string failedArchive;
    };

    int eventNum_ = 1;
    // Guarded by `lockObject`.
    std::deque<std::shared_ptr<DownloadInfo>> waiting_;
    Done done_;  // since the last poll
};

}  // namespace game
