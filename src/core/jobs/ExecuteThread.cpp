/*
 * Drives a job through its beginning, its updates and its end, with one call per pass. Passes come
 * from a dedicated thread or, under the fixed clock, from outside steps. Stopping only clears a
 * flag, which the next pass reads.
 */
#include "core/jobs/ExecuteThread.h"

#include <fmt/format.h>

#include <utility>

#include "core/jobs/ThreadEventHelperManager.h"
#include "engine/base/Time.h"

namespace game {

namespace {

constexpr std::chrono::milliseconds kRest(1);

/// False when `step` throws; the error goes to the main thread's log.
template <class F>
bool Try(const F& step) {
    try {
        step();
        return true;
    } catch (const std::exception& e) {
        ThreadEventHelperManager::Instance().AddErrorLog(fmt::format("线程操作报错：{}", e.what()));
        return false;
    }
}

}  // namespace

ExecuteThread::ExecuteThread(std::shared_ptr<BaseThreadEvent> threadEvent)
    : threadEvent_(std::move(threadEvent)) {
    if (engine::Time::IsFixed()) {
        steps_ = std::make_unique<engine::StepThread>([this] { return Pass(); });
    } else {
        thread_ = std::jthread([this] {
            for (Pass(); !isOver_; Pass()) std::this_thread::sleep_for(kRest);
        });
    }
}

bool ExecuteThread::WaitForEnd(std::chrono::steady_clock::time_point limit) {
    // Under the fixed clock this single step is the whole wait, as the loop below is then skipped.
    Step();
    while (!isOver_ && !steps_ && std::chrono::steady_clock::now() < limit) {
        std::this_thread::sleep_for(kRest);
    }
    return isOver_;
}

bool ExecuteThread::Pass() {
    if (isOver_) return false;
    bool hadWork = true;
    // Read once, so that a Stop in mid-pass cannot mark the job over before End was called.
    const bool isLast = !threadState_;
    const bool succeeded = Try([&] {
        if (isLast) {
            threadEvent_->End();
        } else if (hasBegun_) {
            hadWork = threadEvent_->OnUpdate();
        } else {
            threadEvent_->Begin();
            hasBegun_ = true;
        }
    });
    if (!succeeded) Try([&] { threadEvent_->Reset(); });
    // Set even if End threw, so End is not tried again.
    isOver_ = isLast;
    return hadWork && succeeded;
}

}  // namespace game
