#include "update/package/ThreadResumeBreakPointEventHelper.h"

#include <algorithm>
#include <mutex>
#include <utility>

#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"

namespace game {

namespace {

using Helper = ThreadResumeBreakPointEventHelper;

}  // namespace

// ---- setting up a run ----

void Helper::Clear() {
    const std::lock_guard lock(lockObject);
    SetEventNum(1, 0);
    SetCallBack(nullptr, nullptr);
    progress_ = lastProgress_ = {};
    waiting_.clear();
    downloading_.clear();
    finished_.clear();
    ForgetFolders();
}

void Helper::SetEventNum(int num, std::int64_t limitBytes) {
    eventNum_ = std::clamp(num, 1, ThreadManager::ThreadNum);
    Write(limitBytes_, limitBytes / eventNum_);
}

void Helper::AddEvent(const Job& info) {
    if (!info) return;
    const std::lock_guard lock(lockObject);
    waiting_.push_back(info);
    if (info->errorCode != TransferStatus::Success) return;
    progress_.totalBytes += info->totalbytes;
    ++progress_.totalFiles;
}

void Helper::SetCallBack(OnUpdateCompEvent onUpdateCompEvent,
                         OnUpdateDownloadingProgress onUpdateDownloadingProgress) {
    onUpdateCompEvent_ = std::move(onUpdateCompEvent);
    onUpdateDownloadingProgress_ = std::move(onUpdateDownloadingProgress);
    Write(keepsResults_, static_cast<bool>(onUpdateCompEvent_));
    Write(isUpdateBytes_, static_cast<bool>(onUpdateDownloadingProgress_));
}

// ---- for workers ----

Helper::Job Helper::GetEvent() {
    const std::lock_guard lock(lockObject);
    if (isPause_ || waiting_.empty()) return nullptr;
    Job job = std::move(waiting_.front());
    waiting_.pop_front();
    AddDownloadingInfo(job);
    return job;
}

void Helper::AddDownloadingInfo(const Job& info) {
    const std::lock_guard lock(lockObject);
    if (info) downloading_.try_emplace(info->localfile, info);
}

void Helper::SetProgressData(const std::string& localfile, std::int64_t downbytes,
                             std::int64_t totalbytes) {
    const std::lock_guard lock(lockObject);
    const auto found = downloading_.find(localfile);
    if (found == downloading_.end()) return;
    WebReqState& job = *found->second;
    if (job.totalbytes == 0) job.totalbytes = totalbytes;
    if (progress_.totalBytes == 0) progress_.totalBytes = totalbytes;
    progress_.downBytes += downbytes - std::exchange(job.downBytes, downbytes);
}

void Helper::AddCompDownList(const std::string& localfile, TransferStatus errorCode) {
    const std::lock_guard lock(lockObject);
    const auto entry = downloading_.extract(localfile);
    if (entry.empty()) return;
    WebReqState& job = *entry.mapped();
    job.errorCode = errorCode;
    const bool isFailure = errorCode != TransferStatus::Success;
    if (isFailure) job.failNum = IsNetworkFailure(errorCode) ? 0 : job.failNum + 1;
    const bool isFinished = !isFailure || job.failNum >= DOWN_FAIL_NUM;
    const std::int64_t counted = isFinished ? job.totalbytes : 0;
    progress_.downBytes += counted - std::exchange(job.downBytes, counted);
    if (isFinished) {
        if (progress_.totalBytes == 0) progress_.totalBytes = progress_.downBytes;
        ++progress_.compFiles;
    }
    if (keepsResults_) finished_.push_back(entry.mapped());
    if (downData_) downData_->push_back(localfile);
}

// ---- the poll ----

bool Helper::OnUpdateCheck() {
    CreatDir();
    std::unique_lock lock(lockObject);  // so that no progress of a job follows its result
    SendProgress();
    ClearCompDownList();
    const bool isIdle = waiting_.empty() && downloading_.empty() && finished_.empty();
    lock.unlock();
    if (isIdle) {
        EventManager::Instance().SendEvent(EventNameDefine::EVENT_HOT_FIX_NULL_DOWNLOADING_LIST);
    }
    return true;
}

void Helper::SendProgress() {
    const Progress now = Read(progress_);
    if (!onUpdateDownloadingProgress_ || std::exchange(lastProgress_, now) == now) return;
    onUpdateDownloadingProgress_(now.totalBytes, now.downBytes, now.totalFiles, now.compFiles);
}

void Helper::ClearCompDownList() {
    const std::lock_guard lock(lockObject);
    if (!finished_.empty()) onUpdateCompEvent_(std::exchange(finished_, {}));
}

}  // namespace game
