#pragma once

#include <atomic>
#include <chrono>
#include <memory>
#include <thread>

#include "core/jobs/BaseThreadEvent.h"
#include "engine/base/StepThread.h"

namespace game {

/// A worker: drives one job from its making until it is stopped, on a thread of its own. With the
/// real clock it rests a millisecond between two passes; with the fixed one it stands still until
/// the main thread calls `Step`.
class ExecuteThread {
public:
    explicit ExecuteThread(std::shared_ptr<BaseThreadEvent> threadEvent);

    const BaseThreadEvent& Job() const { return *threadEvent_; }

    /// The pass after this one ends the job.
    void Stop() { threadState_ = false; }
    bool IsOver() const { return isOver_; }
    /// Waits for the end of a stopped job. False when it has not come by then.
    bool WaitForEnd(std::chrono::steady_clock::time_point limit);

    /// With the fixed clock: makes a pass, and says whether there was anything to do.
    bool Step() { return steps_ && !isOver_ && steps_->Step(); }

private:
    bool Pass();

    const std::shared_ptr<BaseThreadEvent> threadEvent_;
    std::atomic<bool> threadState_ = true;  // whether the job is to go on
    std::atomic<bool> isOver_ = false;
    bool hasBegun_ = false;
    // One of the two. The last members: their destructors wait for the passes.
    std::unique_ptr<engine::StepThread> steps_;
    std::jthread thread_;
};

}  // namespace game
