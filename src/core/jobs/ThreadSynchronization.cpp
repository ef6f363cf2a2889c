/*
 * Other threads append under the lock, and ThreadSyncUpdate takes the oldest action out under the
 * same lock.
 */
#include "core/jobs/ThreadSynchronization.h"

#include <thread>
#include <utility>

namespace game {

namespace {

// Set before `main` runs, when there is no other thread yet.
const std::thread::id mainThread = std::this_thread::get_id();

}  // namespace

void ThreadSynchronization::Post(std::function<void()> action) {
    const std::lock_guard lock(lock_);
    executeQueue_.push(std::move(action));
}

void ThreadSynchronization::ThreadSyncUpdate() {
    std::function<void()> action;
    {
        const std::lock_guard lock(lock_);
        if (executeQueue_.empty()) return;
        action = std::move(executeQueue_.front());
        executeQueue_.pop();
    }
    // Runs after the lock is released, so an action may call Post without a deadlock. An empty
    // function is skipped, as calling it would throw.
    if (action) action();
}

bool ThreadSynchronization::IsMainThread() { return std::this_thread::get_id() == mainThread; }

}  // namespace game
