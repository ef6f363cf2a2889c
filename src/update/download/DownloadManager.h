#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"
#include "core/time/RetryPause.h"
#include "engine/base/Delegate.h"
#include "resource/tables/HotFixFileTableManager.h"
#include "update/download/DownloadData.h"
#include "update/download/ThreadDownEventHelper.h"

namespace game {

enum class eZipFileDownloadType { necessary = 0, hotfix = 1, zipres = 2, exres = 3 };

/// Runs the threaded downloader on a list of bundles: moves each checked file into place, lists it
/// as downloaded, retries failures without end, and tells the player about them. There is one run
/// at a time; a new one replaces the one that is running.
class DownloadManager : public Singleton<DownloadManager> {
public:
    static constexpr const char* TEMP_DOWN_NAME = ".temp";
    // Checks of the network before the player is asked, and the seconds between them.
    static constexpr int CONNECT_NUM = 20;
    static constexpr float CONNECT_TIME_SPACE = 0.5f;

    // In the background no box stops the retries, so they must not flood the server.
    static constexpr float kMaxBackgroundSeconds = 300;

    struct Settings {
        bool bShowConnecting = true;  // a window tells of a lost network
        bool bNeedBytesProgress = true;
        bool bNeedObProgress = true;  // sends `EVENT_HOT_FIX_DOWN_CHANGE`
        // Gets a line for each bundle that is in place; may be empty.
        std::string saveTagDownFile = {};
        std::int64_t limitBytes = 0;  // per second; 0 for none
        bool isNeedCompareBytes = false;
        // A bundle that the server lacks, or has in another form, is given up after so many tries.
        std::int32_t mostTries = ThreadDownEventHelper::DOWN_FAIL_NUM;
    };

    /// Where a run gets its bundles, and what they must be.
    struct Source {
        HotFixFileTableManager::Info table;
        std::string address;       // with a separator at its end
        bool isForUpdate = false;  // the table is not the installed one yet; see `PendingUpdate`
    };

    /// For the next run.
    void SetAttriData(Settings settings) { settings_ = std::move(settings); }
    /// `actionComp` runs when all bundles are in place; inside the call when there are none. Names
    /// that the resource table lacks are left out, since their files could not be checked.
    void Execute(const Source& source, const std::vector<std::string>& list,
                 eZipFileDownloadType type, engine::Action actionComp, int threadNum);
    bool IsRunning(eZipFileDownloadType type) const { return type_ == type && !missing_.empty(); }

    /// Logs a failed job, starts the wait for the network or shows the failure box when that is
    /// due, and queues the job again.
    void Retry(const DownloadData::Pointer& job, const std::string& message, float afterSeconds);
    /// Tells why the job has failed, and pauses the downloader until the player answers.
    void ShowMsgBoxFail(const DownloadData& job, bool IsNoNotifyRelease);
    /// Pauses the downloader until the network is back.
    void RepetitionConnect();
    bool curConnecting() const { return curConnecting_; }
    /// Whether the last run has given up any bundle.
    bool HasGivenUp() const { return hasGivenUp_; }
    /// Whether the server has another bundle in the place of the one with this hash. The background
    /// download then leaves it to the next start.
    bool IsLaidAside(const std::string& hash) const { return laidAside_.contains(hash); }

private:
    friend class Singleton<DownloadManager>;
    DownloadManager() = default;

    struct Missing {
        Missing(std::string name, std::int64_t bytes) : name(std::move(name)), bytes(bytes) {}

        std::string name;
        std::int64_t bytes;  // by the table
    };

    void OnCompEventHandle(const std::vector<DownloadData::Pointer>& listData, int, int);
    void OnDownloadingProgressHandle(std::int64_t, std::int64_t compbytes);
    void Fail(const DownloadData::Pointer& job);
    /// For a failure after the transfer: the file is downloaded again.
    void FailToStore(const DownloadData::Pointer& job);
    void Record(const std::vector<DownloadData::Pointer>& jobs);
    /// What the job's run still lacks.
    std::int64_t BytesLeft(const DownloadData& job) const;
    void OnUpdate();
    void CompDownload();

    void OnUpdateRepetitionConnect();
    void ContinueConnect();
    void EndConnect();

    Settings settings_;
    eZipFileDownloadType type_ = eZipFileDownloadType::hotfix;
    engine::Action actionComp_;
    bool isForUpdate_ = false;
    bool hasGivenUp_ = false;
    std::set<std::string> laidAside_;  // hashes
    RetryPause backgroundPause_{kMaxBackgroundSeconds};
    // The bundles of this run that are not in place yet, by the files of their jobs.
    std::map<std::string, Missing> missing_;
    int totalFiles_ = 0;
    std::int64_t compBytes_ = 0;
    std::int64_t wastedBytes_ = 0;  // by failed transfers since the last stored file or box
    bool hasChange_ = false;

    bool curConnecting_ = false;
    int connectChecks_ = 0;
    float connectSeconds_ = 0;  // since the last check
};

}  // namespace game
