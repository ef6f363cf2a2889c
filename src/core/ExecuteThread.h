#pragma once

#include <atomic>
#include <chrono>
#include <memory>
#include <thread>

#include "core/BaseThreadEvent.h"

namespace game {

/// A worker: drives one job from its making until it is stopped. With the real clock it has a
/// thread of its own and rests a millisecond between two passes; with the fixed one it stands
/// still, and the main thread calls `Pass`.
class ExecuteThread {
public:
    explicit ExecuteThread(std::shared_ptr<BaseThreadEvent> threadEvent);

    const BaseThreadEvent& Job() const { return *threadEvent_; }

    /// The pass after this one ends the job.
    void Stop() { threadState_ = false; }
    bool IsOver() const { return isOver_; }
    /// Waits for the end of a stopped job. False when it has not come by then.
    bool WaitForEnd(std::chrono::steady_clock::time_point limit);

    /// Whether there was anything to do.
    bool Pass();

private:
    const std::shared_ptr<BaseThreadEvent> threadEvent_;
    std::atomic<bool> threadState_ = true;  // whether the job is to go on
    std::atomic<bool> isOver_ = false;
    bool hasBegun_ = false;
    std::jthread thread_;  // the last member: its destructor waits for the passes
};

}  // namespace game
