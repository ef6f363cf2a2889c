#include "update/download/DownloadManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <string_view>
#include <system_error>
#include <utility>

#include "core/config/AppConst.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Updater.h"
#include "core/util/Debuger.h"
#include "engine/base/Time.h"
#include "engine/system/Address.h"
#include "platform/SdkManager.h"
#include "resource/bundles/SandBoxResManager.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UINameEnum.h"
#include "ui/screens/LoginLanguageTableManager.h"
#include "update/chain/StartupMsgBox.h"
#include "update/download/DownloadFailManager.h"
#include "update/download/DownloadRecord.h"
#include "update/download/FailureText.h"
#include "update/download/PendingUpdate.h"
#include "update/download/ThreadDownEventHelper.h"
#include "update/version/ConnectAMS.h"

namespace game {

using engine::Action;

namespace {

using Downloader = ThreadDownEventHelper;

constexpr char kProgressUpdate[] = "ExecuteHotFixManager";
constexpr char kConnectUpdate[] = "ZipFileDownloadManagerConnect";
constexpr char kLeaveUpdate[] = "DownloadManagerLeave";
constexpr int kFailuresPerBox = 20;
constexpr int kFailuresPerBackgroundBox = 5;  // since the pauses between them grow
// What the server has in another form so often is not asked for again, unless the player wants it.
constexpr int kMaxWrongFiles = 3;
constexpr float kUnseenRetrySeconds = 10;  // when no box can be shown
// Failed transfers may cost so much of what the run still lacks until the player is asked.
constexpr std::int64_t kMostWaste = 2;

std::string FinalPathOf(const DownloadData& job) {
    const std::string_view ending = DownloadManager::TEMP_DOWN_NAME;
    return job.localfile.substr(0, job.localfile.size() - ending.size());
}

void Resume() {
    // The wait for the network ends the pause by itself.
    if (!DownloadManager::Instance().curConnecting()) Downloader::Instance().SetPause(false);
}

/// Whoever does not leave after all goes on.
void ResumeIfHere() {
    if (UIMgr::Instance().GetUIStateEx(UINameEnum::NorPopPanel)) return;  // the player is asked
    Updater::Instance().RemoveUpdate(kLeaveUpdate, Action::To<&ResumeIfHere>());
    Resume();
}

void Leave() {
    SdkManager::Instance().ExitReq();
    Updater::Instance().AddUpdate(kLeaveUpdate, Action::To<&ResumeIfHere>());
}

}  // namespace

// ---- a run ----

void DownloadManager::Execute(const Source& source, const std::vector<std::string>& list,
                              eZipFileDownloadType type, Action actionComp, int threadNum) {
    EndConnect();
    isForUpdate_ = source.isForUpdate;
    hasGivenUp_ = false;
    type_ = type;
    actionComp_ = std::move(actionComp);
    hasChange_ = false;
    compBytes_ = 0;
    wastedBytes_ = 0;
    missing_.clear();

    Downloader& downloader = Downloader::Instance();
    downloader.Remove();
    downloader.Clear();
    downloader.SetEventNum(threadNum, settings_.limitBytes);
    for (const std::string& name : list) {
        const auto* bundle = source.table ? source.table->Find(name) : nullptr;
        if (bundle == nullptr) {
            Debuger::LogErrorFormat("hotfix无数据：{0}", name);
            continue;
        }
        const std::string file = (isForUpdate_ ? PendingUpdate::FileOf(name, bundle->hash)
                                               : AppConst::hotFixBundlePath() + name) +
                                 TEMP_DOWN_NAME;
        if (!missing_.try_emplace(file, name, bundle->memory.value_or(0)).second) continue;
        const auto job = std::make_shared<DownloadData>(
            source.address + AppConst::HotFixDir + engine::EscapedPath(name), file,
            bundle->memory.value_or(0), -1);
        job->hash = bundle->hash;
        downloader.AddEvent(job);
    }
    totalFiles_ = static_cast<int>(missing_.size());
    if (missing_.empty()) return CompDownload();

    if (settings_.bNeedObProgress) {
        Updater::Instance().AddUpdate(kProgressUpdate,
                                      Action::To<&DownloadManager::OnUpdate>(this));
    }
    using Progress = Downloader::OnUpdateDownloadingProgress;
    downloader.SetCallBack(
        Downloader::OnUpdateCompEvent::To<&DownloadManager::OnCompEventHandle>(this),
        settings_.bNeedBytesProgress
            ? Progress::To<&DownloadManager::OnDownloadingProgressHandle>(this)
            : nullptr,
        settings_.isNeedCompareBytes);
    downloader.Register();
}

void DownloadManager::OnCompEventHandle(const std::vector<DownloadData::Pointer>& listData, int,
                                        int) {
    hasChange_ = true;
    std::vector<DownloadData::Pointer> stored;
    for (const DownloadData::Pointer& job : listData) {
        // Scripts can queue jobs of their own.
        if (!missing_.contains(job->localfile)) continue;
        if (job->errorCode != TransferStatus::Success) {
            Fail(job);
            continue;
        }
        std::error_code error;
        std::filesystem::rename(job->localfile, FinalPathOf(*job), error);
        if (error) {
            Debuger::LogErrorFormat("下载完成，重命名报错：{0},{1}", job->url, error.message());
            FailToStore(job);
        } else {
            stored.push_back(job);
        }
    }
    if (!stored.empty()) {
        backgroundPause_.Reset();
        wastedBytes_ = 0;
    }
    if (isForUpdate_) {
        for (const DownloadData::Pointer& job : stored) missing_.erase(job->localfile);
    } else if (!stored.empty()) {
        Record(stored);
    }
    if (missing_.empty()) CompDownload();
}

void DownloadManager::Record(const std::vector<DownloadData::Pointer>& jobs) {
    std::vector<std::string> names;
    std::string lines;
    for (const DownloadData::Pointer& job : jobs) {
        names.push_back(missing_.at(job->localfile).name);
        lines += fmt::format("{0}|{1}\n", names.back(), job->hash);
    }
    const std::string& record = settings_.saveTagDownFile;
    const bool isListed = (record.empty() || DownloadRecord::Append(record, lines)) &&
                          SandBoxResManager::Instance().Add(names);
    for (const DownloadData::Pointer& job : jobs) {
        if (isListed) {
            missing_.erase(job->localfile);
        } else {
            FailToStore(job);  // the next start would not find it
        }
    }
}

void DownloadManager::OnDownloadingProgressHandle(std::int64_t, std::int64_t compbytes) {
    compBytes_ = compbytes;
    hasChange_ = true;
}

void DownloadManager::OnUpdate() {
    if (!std::exchange(hasChange_, false)) return;
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_HOT_FIX_DOWN_CHANGE,
                                       totalFiles_ - static_cast<int>(missing_.size()), compBytes_);
}

void DownloadManager::CompDownload() {
    Downloader::Instance().SendProgress();
    Downloader::Instance().Remove();
    SandBoxResManager::Instance().Flush();      // before the run is reported as finished
    if (settings_.bNeedObProgress) OnUpdate();  // the last step of the progress
    Updater::Instance().RemoveUpdate(kProgressUpdate, Action::To<&DownloadManager::OnUpdate>(this));
    std::exchange(actionComp_, nullptr)();
}

// ---- failures ----

void DownloadManager::Fail(const DownloadData::Pointer& job) {
    const std::string line = FailureLine(job->url, job->errorCode);
    const bool isBackground = type_ == eZipFileDownloadType::zipres;
    const bool isLaidAside = isBackground && job->wrongFiles >= kMaxWrongFiles;
    if (job->cause == FailureCause::Storage ||
        (!isLaidAside && job->failNum < settings_.mostTries)) {
        return Retry(job, line, isBackground ? backgroundPause_.Next() : 0);
    }
    const std::string& name = missing_.at(job->localfile).name;
    if (!isLaidAside && !DownloadFailManager::Instance().AddFailFile(name)) return FailToStore(job);
    Debuger::LogError(line);
    if (isLaidAside) laidAside_.insert(job->hash);
    missing_.erase(job->localfile);
    hasGivenUp_ = true;
}

void DownloadManager::FailToStore(const DownloadData::Pointer& job) {
    job->errorCode = TransferStatus::PipelineFailure;
    job->cause = FailureCause::Storage;
    Fail(job);
}

void DownloadManager::Retry(const DownloadData::Pointer& job, const std::string& message,
                            float afterSeconds) {
    const bool isBackground = type_ == eZipFileDownloadType::zipres;
    const int failuresPerBox = isBackground ? kFailuresPerBackgroundBox : kFailuresPerBox;
    const bool isUnstorable = job->cause == FailureCause::Storage;
    if (isUnstorable) job->failNum = 0;  // as with the network's failures, no try has failed
    wastedBytes_ += job->fetchedBytes;
    const bool mustAsk = isUnstorable || job->wrongFiles >= kMaxWrongFiles ||
                         (!isBackground && wastedBytes_ > kMostWaste * BytesLeft(*job));
    Debuger::LogError(message);
    if (!AppConst::IsNetworkReachable()) {
        if (!curConnecting_) RepetitionConnect();
    } else if (mustAsk || job->failNum % failuresPerBox == 0) {
        ShowMsgBoxFail(*job, isBackground);
    }
    Downloader& downloader = Downloader::Instance();
    if (mustAsk && !downloader.Pause()) {
        afterSeconds = std::max(afterSeconds, kUnseenRetrySeconds);
    }
    downloader.Rest(afterSeconds);
    downloader.AddEvent(job);
}

std::int64_t DownloadManager::BytesLeft(const DownloadData& job) const {
    // The table, whose size nobody knows beforehand.
    if (!missing_.contains(job.localfile)) return job.knownBytes;
    std::int64_t bytes = 0;
    for (const auto& [file, bundle] : missing_) bytes += bundle.bytes;
    return bytes;
}

void DownloadManager::ShowMsgBoxFail(const DownloadData& job, bool IsNoNotifyRelease) {
    if (AppConst::IsReleaseFlag && IsNoNotifyRelease) return;
    StartupMsgBox* box = StartupMsgBox::ShowWnd(eStartupMsgBoxBtnType::Both);
    if (box == nullptr) return;
    wastedBytes_ = 0;
    Downloader::Instance().SetPause(true);
    box->SetBtnName(LoginText(35), LoginText(3));
    box->SetContent(FailureText(job.url, job.errorCode, job.cause));
    if (!AppConst::IsReleaseFlag && job.cause != FailureCause::Storage) {
        box->SetContentAlingnment(engine::TextAnchor::UpperLeft);  // it names a long address
    }
    box->SetAction(Action::To<&Resume>(), Action::To<&Leave>());
}

// ---- waiting for the network ----

void DownloadManager::RepetitionConnect() {
    curConnecting_ = true;
    connectChecks_ = 0;
    connectSeconds_ = 0;
    Downloader::Instance().SetPause(true);
    if (settings_.bShowConnecting) ConnectAMS::ShowWnd(/*isLoading=*/true, nullptr);
    Updater::Instance().AddUpdate(kConnectUpdate,
                                  Action::To<&DownloadManager::OnUpdateRepetitionConnect>(this));
}

void DownloadManager::OnUpdateRepetitionConnect() {
    connectSeconds_ += engine::Time::Frame();
    if (connectSeconds_ < CONNECT_TIME_SPACE) return;
    connectSeconds_ -= CONNECT_TIME_SPACE;
    ContinueConnect();
}

void DownloadManager::ContinueConnect() {
    if (AppConst::IsNetworkReachable()) {
        EndConnect();
        backgroundPause_.Reset();
        Resume();
        ConnectAMS::HideWnd();
    } else if (settings_.bShowConnecting && ++connectChecks_ > CONNECT_NUM) {
        EndConnect();
        ConnectAMS::ShowWnd(/*isLoading=*/false,
                            Action::To<&DownloadManager::RepetitionConnect>(this));
    }
}

void DownloadManager::EndConnect() {
    curConnecting_ = false;
    Updater::Instance().RemoveUpdate(kConnectUpdate,
                                     Action::To<&DownloadManager::OnUpdateRepetitionConnect>(this));
}

}  // namespace game
