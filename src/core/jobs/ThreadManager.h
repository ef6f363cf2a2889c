#pragma once

#include <deque>
#include <memory>
#include <mutex>
#include <shared_mutex>
#include <typeinfo>
#include <vector>

#include "core/frame/Singleton.h"
#include "core/jobs/ExecuteThread.h"
#include "engine/base/Lockstep.h"

namespace game {

/// Runs the background jobs, each on a worker of its own. A job keeps its worker until its kind is
/// stopped; jobs beyond the limit wait until then. Main thread only, apart from the locks.
class ThreadManager : public Singleton<ThreadManager>, private engine::Lockstep {
public:
    /// Shared by several kinds of jobs for what they exchange with the main thread.
    static inline std::recursive_mutex LockObject;
    /// Guards files that several workers and the main thread read and rewrite.
    static inline std::shared_mutex FileLock;
    /// The most workers at a time.
    static constexpr int ThreadNum = 10;

    void AddEvent(std::shared_ptr<BaseThreadEvent> eventType);
    /// Stops every job of exactly that kind, and starts waiting ones in their place.
    void StopEvent(const std::type_info& type);
    /// Stops all jobs.
    void QuitGameHandle();
    /// Waits until the stopped jobs have come to their end. One that hangs is named in the log and
    /// left behind. Not for bus handlers: jobs may use the bus to the last.
    void WaitForStopped();
    /// Starts waiting jobs while there are places. One whose thread cannot start goes on waiting;
    /// each frame tries again.
    void CheckExcute();

private:
    friend class Singleton<ThreadManager>;
    ThreadManager();

    template <class F>
    void Stop(const F& isMeant);
    bool Settle() override;

    std::deque<std::shared_ptr<BaseThreadEvent>> waiting_;
    bool lacksThread_ = false;  // the last start failed, which is told once
    std::vector<std::unique_ptr<ExecuteThread>> running_;
    std::vector<std::unique_ptr<ExecuteThread>> stopped_;  // on the way to their end
};

}  // namespace game
