#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/jobs/BaseThreadEventHelper.h"
#include "update/download/DownloadFolders.h"
#include "update/download/WebReqState.h"
#include "update/package/ThreadResumeBreakPointEvent.h"

namespace game {

/// The downloader for large single files, which goes on where an earlier download has stopped. A
/// run is set up with `SetEventNum`, `AddEvent`, `SetCallBack` and `Register`. Each job is reported
/// once; for another attempt the caller adds it again.
///
/// The callbacks and the poll are the main thread's; all else is guarded by `lockObject`.
class ThreadResumeBreakPointEventHelper
    : public BaseThreadEventHelper<ThreadResumeBreakPointEvent, ThreadResumeBreakPointEventHelper>,
      public DownloadFolders {
public:
    using Job = std::shared_ptr<WebReqState>;
    using FileList = std::shared_ptr<std::vector<std::string>>;
    using OnUpdateCompEvent = engine::Delegate<void(const std::vector<Job>& listData)>;
    using OnUpdateDownloadingProgress = engine::Delegate<void(
        std::int64_t totalBytes, std::int64_t compBytes, int totalFiles, int downFiles)>;

    /// After so many failures a job counts as finished.
    static constexpr std::int32_t DOWN_FAIL_NUM = 5;

    // ---- setting up a run ----

    void Clear();
    /// The workers share the limit, in bytes per second; 0 for none.
    void SetEventNum(int num, std::int64_t limitBytes);
    int eventNum() const override { return eventNum_; }
    /// A job that is added again after a failure is not counted twice.
    void AddEvent(const Job& info);
    void SetCallBack(OnUpdateCompEvent onUpdateCompEvent,
                     OnUpdateDownloadingProgress onUpdateDownloadingProgress);
    /// The list gets the file of every job that is reported. Read it under `lockObject`.
    void SetDownData(FileList downData) { Write(downData_, std::move(downData)); }
    FileList GetDownData() { return Read(downData_); }

    /// While it is set, transfers rest; they go on from the length of their files.
    bool Stop() { return Read(isStop_); }
    void SetStop(bool isStop) { Write(isStop_, isStop); }
    /// No new job is begun during a pause; running transfers go on.
    void SetPuase(bool isPause) { Write(isPause_, isPause); }
    /// The last request for a size could not connect.
    bool NoNetwork() { return Read(isOffline_); }
    void SetNoNetwork(bool isOffline) { Write(isOffline_, isOffline); }
    bool IsUpdateBytes() { return Read(isUpdateBytes_); }
    /// Of one worker.
    std::int64_t LimitBytes() { return Read(limitBytes_); }

    int GetEventCount() { return SizeOf(waiting_); }
    int GetDownloadingCount() { return SizeOf(downloading_); }
    int GetCompNum() { return SizeOf(finished_); }

    // ---- for workers ----

    /// Returns the next job and counts it as downloading; null when there is none for now.
    Job GetEvent();
    void AddDownloadingInfo(const Job& info);
    /// `downbytes` is the length of the file, with what earlier downloads have left.
    void SetProgressData(const std::string& localfile, std::int64_t downbytes,
                         std::int64_t totalbytes);
    void AddCompDownList(const std::string& localfile, TransferStatus errorCode);

    // ---- the poll ----

    bool OnUpdateCheck() override;
    void SendProgress();
    void ClearCompDownList();

private:
    friend class Singleton<ThreadResumeBreakPointEventHelper>;
    ThreadResumeBreakPointEventHelper() = default;

    struct Progress {
        std::int64_t totalBytes = 0;
        std::int64_t downBytes = 0;
        int totalFiles = 0;
        int compFiles = 0;

        bool operator==(const Progress&) const = default;
    };

    int eventNum_ = 1;
    std::int64_t limitBytes_ = 0;
    bool isStop_ = false;
    bool isPause_ = false;
    bool isOffline_ = false;
    bool isUpdateBytes_ = false;
    bool keepsResults_ = false;  // there is a callback for them

    std::deque<Job> waiting_;
    std::map<std::string, Job> downloading_;  // by their files
    std::vector<Job> finished_;
    FileList downData_;
    Progress progress_;
    Progress lastProgress_;

    OnUpdateCompEvent onUpdateCompEvent_;
    OnUpdateDownloadingProgress onUpdateDownloadingProgress_;
};

}  // namespace game
