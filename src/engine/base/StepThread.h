#pragma once

#include <functional>
#include <semaphore>
#include <thread>

namespace engine {

/// The thread of a worker under the fixed clock: it makes one pass when it is told to, and whoever
/// told it waits meanwhile. So one thread runs at a time, always in the same order.
class StepThread {
public:
    /// `pass` says whether there was anything to do.
    explicit StepThread(std::function<bool()> pass);
    /// Not in the middle of a pass.
    ~StepThread();
    StepThread(const StepThread&) = delete;
    StepThread& operator=(const StepThread&) = delete;

    /// Lets it make a pass, or go on with one that has paused. A pass that pauses has nothing to do
    /// for now.
    bool Step();

    /// Whether the caller runs in a pass of such a thread.
    static bool IsCurrent();
    /// For a pass that waits for something beside the frames: returns with the next step.
    static void Pause();

private:
    void Run();

    const std::function<bool()> pass_;
    std::binary_semaphore go_{0};
    std::binary_semaphore back_{0};
    bool hadWork_ = false;
    bool isEnding_ = false;
    std::jthread thread_;  // the last member: it uses the others
};

}  // namespace engine
