#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"
#include "core/time/RetryPause.h"
#include "engine/base/Delegate.h"
#include "engine/base/Time.h"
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

    // The longest pauses between two tries. The player is asked soon, but not in the background.
    static constexpr float kMaxPauseSeconds = 4;
    static constexpr float kMaxBackgroundSeconds = 300;

    struct Settings {
        bool bShowConnecting = true;  // a window tells of a lost network
        bool bNeedBytesProgress = true;
        bool bNeedObProgress = true;  // sends `EVENT_HOT_FIX_DOWN_CHANGE`
        // Gets a line for each bundle that is in place; may be empty.
        std::string saveTagDownFile = {};
        std::int64_t limitBytes = 0;  // per second; 0 for none
        bool isNeedCompareBytes = false;
        // Gives up what does not come, instead of keeping the player from the game.
        bool isRepair = false;
        // Finds out anew what is to be downloaded, and from where. "Try again" does so, if it can,
        // when the server was not reached, or has answered with anything but the file.
        engine::Action startOver = {};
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
    /// Ends the run without its action, and leaves the downloader to the next user.
    void Stop();

    /// Logs a failed job, starts the wait for the network or shows the failure box when that is
    /// due, and queues the job again.
    void Retry(const DownloadData::Pointer& job, const std::string& message,
               const engine::Action& startOver);
    /// Tells why the job has failed, and pauses the downloader until the player answers.
    void ShowMsgBoxFail(const DownloadData& job, bool IsNoNotifyRelease,
                        const engine::Action& startOver);
    /// Pauses the downloader until the network is back.
    void RepetitionConnect();
    bool curConnecting() const { return curConnecting_; }
    /// What the last run has given up: the server has other bundles in their places, or none, or
    /// the resource packs have moved.
    const std::vector<std::string>& Lost() const { return lost_; }
    /// The same for those that have not come, but may come another time.
    const std::vector<std::string>& Late() const { return late_; }
    /// How often the server has had another file in the place of the one with this hash, or at this
    /// address if its hash is not known.
    std::int32_t WrongFiles(const std::string& key) const;
    /// When the background download asks for this bundle again, in game time; 0 for one that it has
    /// not laid aside. Until then it goes on without it.
    float RetryAt(const std::string& name) const;

private:
    friend class Singleton<DownloadManager>;
    DownloadManager() = default;

    struct Missing {
        Missing(std::string name, std::int64_t bytes) : name(std::move(name)), bytes(bytes) {}

        std::string name;
        std::int64_t bytes;  // by the table
    };

    /// Of failed tries since the run began, the last file was stored or the last box was closed.
    struct Costs {
        std::int64_t bytes = 0;
        int vainTries = 0;  // that have brought nothing of a file
        // In game time, which stands still while the player is in another app.
        float lastByteAt = engine::Time::UnscaledGame();
    };

    void OnCompEventHandle(const std::vector<DownloadData::Pointer>& listData, int, int);
    void OnDownloadingProgressHandle(std::int64_t, std::int64_t compbytes);
    void Fail(const DownloadData::Pointer& job);
    void FailInRepair(const DownloadData::Pointer& job);
    void Record(const std::vector<DownloadData::Pointer>& jobs);
    void Remove(const std::vector<DownloadData::Pointer>& jobs);
    /// Returns whether the try was in vain.
    bool Count(const DownloadData& job);
    void ResetCosts();
    bool IsTooMuch(const DownloadData& job) const;
    /// What the job's run still lacks.
    std::int64_t BytesLeft(const DownloadData& job) const;
    void OnUpdate();
    void CompDownload();

    void Resume();
    void Leave();
    void ResumeIfHere();

    void OnUpdateRepetitionConnect();
    void ContinueConnect();
    void EndConnect();

    Settings settings_;
    eZipFileDownloadType type_ = eZipFileDownloadType::hotfix;
    engine::Action actionComp_;
    bool isForUpdate_ = false;
    std::string address_;
    std::vector<std::string> lost_;
    std::vector<std::string> late_;
    std::map<std::string, std::int32_t> wrongFiles_;
    std::map<std::string, float> retryAt_;
    Costs costs_;
    RetryPause pause_{kMaxPauseSeconds};
    RetryPause backgroundPause_{kMaxBackgroundSeconds};
    // The bundles of this run that are not in place yet, by the files of their jobs.
    std::map<std::string, Missing> missing_;
    int totalFiles_ = 0;
    std::int64_t compBytes_ = 0;
    bool hasChange_ = false;

    bool curConnecting_ = false;
    int connectChecks_ = 0;
    float connectSeconds_ = 0;  // since the last check
};

}  // namespace game
