#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "core/jobs/BaseThreadEventHelper.h"
#include "update/download/DownloadData.h"
#include "update/download/DownloadFolders.h"
#include "update/download/ThreadDownEvent.h"

namespace game {

/// The threaded downloader. A run is set up with `Remove`, `Clear`, `SetEventNum`, `AddEvent` for
/// each job, `SetCallBack` and `Register`, and lasts until `Remove`. Finished and failed jobs are
/// delivered once per frame; whether one is tried again is up to the callback.
///
/// The callbacks and the poll are the main thread's; all else is guarded by `lockObject`.
class ThreadDownEventHelper : public BaseThreadEventHelper<ThreadDownEvent, ThreadDownEventHelper>,
                              public DownloadFolders {
public:
    using Job = DownloadData::Pointer;
    using OnUpdateCompEvent =
        engine::Delegate<void(const std::vector<Job>& listData, int totalFiles, int downFiles)>;
    using OnUpdateDownloadingProgress =
        engine::Delegate<void(std::int64_t totalBytes, std::int64_t compBytes)>;

    /// After so many failures a job counts as finished.
    static constexpr std::int32_t DOWN_FAIL_NUM = 9'999'999;

    // ---- setting up a run ----

    void Clear();
    /// The workers share the limit, in bytes per second; 0 for none.
    void SetEventNum(int num, std::int64_t limitBytes);
    int eventNum() const override { return eventNum_; }
    /// A job that is put back after a failure is not counted twice.
    void AddEvent(const Job& info);
    /// Ends a pause, too.
    void SetCallBack(OnUpdateCompEvent onUpdateCompEvent,
                     OnUpdateDownloadingProgress onUpdateDownloadingProgress,
                     bool isNeedCompareBytes);

    /// No new job is begun during a pause; running transfers go on. Its end is that of a rest, too.
    void SetPause(bool isPause);
    bool Pause() { return Read(isPause_); }
    /// No new job is begun for so long.
    void Rest(float seconds);
    /// Of one worker. A new limit is that of all, and holds from the next job on.
    std::int64_t LimitBytes() { return Read(limitBytes_); }
    void SetLimitBytes(std::int64_t value);
    bool IsUpdateBytes() { return Read(isUpdateBytes_); }
    bool IsNeedCompareBytes() const { return isNeedCompareBytes_; }

    int GetEventCount() { return SizeOf(waiting_); }
    int GetDownloadingCount() { return SizeOf(downloading_); }
    int GetCompNum() { return SizeOf(finished_); }

    // ---- jobs, by their files ----

    /// Returns the next job and counts it as downloading; null when there is none for now.
    Job GetEvent();
    void AddCompDownList(const std::string& localfile, TransferStatus errorCode);
    void SetProgressData(const std::string& localfile, std::int64_t downbytes,
                         std::int64_t totalbytes);
    bool CheckIsLoading(const std::string& localfile);
    void RemoveLoading(const std::string& localfile);

    // ---- the same for workers ----
    // A stopped worker may still hold a job when the next run begins. Its reports are ignored, and
    // nobody gets the file until it has let go.

    Job Take();
    void ReportProgress(const Job& job, std::int64_t downbytes, std::int64_t totalbytes);
    void Finish(const Job& job, const TransferResult& result);
    void PutBack(const Job& job);

    // ---- the poll ----

    bool OnUpdateCheck() override;
    void ClearCompDownList();
    void SendProgress();

private:
    friend class Singleton<ThreadDownEventHelper>;
    ThreadDownEventHelper() = default;

    bool IsDownloading(const Job& job) const;

    int eventNum_ = 1;
    std::int64_t limitBytes_ = 0;
    bool isPause_ = false;
    float restUntil_ = 0;      // real time
    bool hasFailure_ = false;  // nothing is begun until the callback has seen it
    bool isUpdateBytes_ = false;
    bool isNeedCompareBytes_ = false;
    bool keepsResults_ = false;  // there is a callback for them

    std::deque<Job> waiting_;
    std::map<std::string, Job> downloading_;
    std::vector<Job> finished_;
    std::set<std::string> openFiles_;  // in the hands of workers, of whichever run

    int totalFiles_ = 0;
    int compFiles_ = 0;
    std::int64_t totalBytes_ = 0;
    std::int64_t downBytes_ = 0;
    std::pair<std::int64_t, std::int64_t> lastProgress_;

    OnUpdateCompEvent onUpdateCompEvent_;
    OnUpdateDownloadingProgress onUpdateDownloadingProgress_;
};

}  // namespace game
