#pragma once

#include <functional>
#include <mutex>
#include <queue>

#include "core/frame/Singleton.h"

namespace game {

/// The queue from other threads to the main thread: actions that run at the very start of a frame,
/// one per frame, so that a burst of them never holds up a frame.
class ThreadSynchronization : public Singleton<ThreadSynchronization> {
public:
    /// Any thread. The action itself runs on the main thread.
    void Post(std::function<void()> action);

    /// Runs the oldest posted action, if there is one.
    void ThreadSyncUpdate();

    static bool IsMainThread();

private:
    friend class Singleton<ThreadSynchronization>;
    ThreadSynchronization() = default;

    std::mutex lock_;
    std::queue<std::function<void()>> executeQueue_;  // guarded by the lock
};

}  // namespace game
