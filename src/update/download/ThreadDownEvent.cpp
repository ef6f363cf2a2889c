#include "update/download/ThreadDownEvent.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <utility>

#include "core/config/GameConfig.h"
#include "core/util/QFileUtils.h"
#include "engine/base/Time.h"
#include "engine/system/Address.h"
#include "engine/system/Device.h"
#include "resource/tables/HotFixFileTableInfo.h"
#include "update/download/ThreadDownEventHelper.h"

namespace game {

namespace {

using Helper = ThreadDownEventHelper;

constexpr std::chrono::milliseconds kReportPeriod(50);
// Time lost between two passes or two files is made up for, up to this much.
constexpr std::chrono::milliseconds kLimitSlack(50);
constexpr std::int64_t kPollsPerSecond = 20;  // under a speed limit

}  // namespace

// The settings are read here, on the main thread, where scripts change them.
ThreadDownEvent::ThreadDownEvent()
    : needTimeOutTick_(GameConfig::Instance().TimeOutTick()),
      needTimeOutBytes_(GameConfig::Instance().TimeOutBytes()) {}

bool ThreadDownEvent::OnUpdate() {
    // A small file goes through all states in one pass, without the rests in between.
    using State = eThreadCheckDirState;
    bool hadWork = false;
    if (state_ == State::None) hadWork |= InitData();
    if (state_ == State::WaitCreate) hadWork |= CheckFolder(Helper::Instance());
    if (state_ == State::Has) StartTransfer();
    if (state_ != State::Downing || Clock::now() < resumeAt_) return hadWork;
    if (client_.IsBusy()) Transfer();
    if (client_.IsBusy() || Clock::now() < resumeAt_) return hadWork;
    Finish(CheckFile());
    return true;
}

bool ThreadDownEvent::InitData() {
    Helper& helper = Helper::Instance();
    job_ = helper.Take();
    if (!job_) return false;
    // The fixed clock has no pace that could be limited.
    limitBytes_ = engine::Time::IsFixed() ? 0 : helper.LimitBytes();
    file_ = job_->localfile;
    std::ranges::replace(file_, '\\', '/');
    if (!engine::IsPathBelow(engine::Device::PersistentPath(), file_)) {
        LogError(fmt::format("   热更路径出错：{0}", file_));
        Finish({TransferStatus::ProtocolError});
        return true;
    }
    folder_ = file_.substr(0, file_.rfind('/'));
    if (helper.CheckHasDir(folder_)) {
        state_ = eThreadCheckDirState::Has;
    } else {
        helper.AddCreateDir(folder_);
        state_ = eThreadCheckDirState::WaitCreate;
    }
    return true;
}

void ThreadDownEvent::StartTransfer() {
    state_ = eThreadCheckDirState::Downing;
    windowTicks_ = 0;
    windowBytes_ = 0;
    client_.Timeout = job_->timeout;
    client_.DownloadFileAsync(job_->url, file_, job_->mostBytes);
}

void ThreadDownEvent::Transfer() {
    const Clock::time_point now = Clock::now();
    const std::int64_t before = client_.BytesReceived();
    client_.Poll(limitBytes_ > 0 ? limitBytes_ / kPollsPerSecond
                                 : std::numeric_limits<std::int64_t>::max());
    const std::int64_t newBytes = client_.BytesReceived() - before;
    if (limitBytes_ > 0) {
        resumeAt_ = std::max(resumeAt_, now - kLimitSlack) +
                    std::chrono::microseconds(newBytes * 1'000'000 / limitBytes_);
    }
    if (client_.BytesReceived() > 0 && (now >= reportAt_ || engine::Time::IsFixed())) {
        reportAt_ = now + kReportPeriod;
        Helper::Instance().ReportProgress(job_, client_.BytesReceived(),
                                          client_.TotalBytesToReceive());
    }
    CheckTimeOut(newBytes);
}

void ThreadDownEvent::CheckTimeOut(std::int64_t newBytes) {
    windowBytes_ += newBytes;
    if (!client_.IsBusy() || ++windowTicks_ <= needTimeOutTick_) return;
    windowTicks_ = 0;
    if (std::exchange(windowBytes_, 0) >= needTimeOutBytes_) return;
    LogError(fmt::format("    手动Timeou:{0}", file_));
    client_.CancelAsync(TransferStatus::Timeout);  // as when the web request notices it first
}

TransferResult ThreadDownEvent::CheckFile() const {
    const auto fail = [this](TransferStatus status, FailureCause cause, std::string_view reason) {
        LogError(
            fmt::format("   下载失败：path={0},错误码={1},{2}", file_, NameOf(status), reason));
        return TransferResult{status, cause, client_.BytesReceived(),
                              client_.TotalBytesToReceive()};
    };
    if (client_.Status() != TransferStatus::Success) {
        return fail(client_.Status(), client_.Cause(), client_.Error());
    }
    const TransferResult success{.bytes = client_.BytesReceived(),
                                 .announced = client_.TotalBytesToReceive()};
    if (job_->hash.empty()) return success;
    const auto bytes = engine::ReadFile(file_);
    if (bytes && BundleHash(bytes->View()) == job_->hash) return success;
    QFileUtils::DeleteFile(file_);
    return fail(TransferStatus::PipelineFailure,
                bytes ? FailureCause::OtherFile : FailureCause::Storage,
                "the hash differs from that in the resource table");
}

void ThreadDownEvent::Finish(const TransferResult& result) {
    state_ = eThreadCheckDirState::None;
    Helper::Instance().Finish(std::exchange(job_, nullptr), result);
}

void ThreadDownEvent::End() {
    client_.CancelAsync();
    if (job_) Helper::Instance().PutBack(std::exchange(job_, nullptr));
}

void ThreadDownEvent::Reset() {
    client_.CancelAsync();
    if (job_) Finish({TransferStatus::PipelineFailure});
}

}  // namespace game
