#pragma once

#include <memory>
#include <mutex>
#include <typeinfo>
#include <utility>

#include "core/frame/Singleton.h"
#include "core/jobs/ThreadEventHelperManager.h"
#include "core/jobs/ThreadManager.h"

namespace game {

/// The front end of one kind of job, through which the main thread starts its workers, gives them
/// work and takes their results. `E` is the job's class, `H` the front end's own.
template <class E, class H>
class BaseThreadEventHelper : public Singleton<H> {
public:
    virtual ~BaseThreadEventHelper() = default;

    /// Whether the workers run and the polls go on.
    bool isExecuting() const { return isExecuting_; }

    /// How many workers share the work.
    virtual int eventNum() const { return 1; }

    /// Starts the workers and the polls. While they run a second call does nothing.
    virtual void Register() {
        if (isExecuting_) return;
        for (int made = 0; made < eventNum(); ++made) {
            ThreadManager::Instance().AddEvent(std::make_shared<E>());
        }
        isExecuting_ = true;
        ThreadEventHelperManager::Instance().Register(Poll());
    }

    /// Stops the workers and the polls.
    virtual void Remove() {
        isExecuting_ = false;
        ThreadEventHelperManager::Instance().Remove(Poll());
        ThreadManager::Instance().StopEvent(typeid(E));
    }

    /// Once per frame: hands finished results to those who wait for them. False when nothing is
    /// under way any more; the workers are then stopped.
    virtual bool OnUpdateCheck() = 0;

    /// For the kinds that guard their queues by a lock of their own.
    std::recursive_mutex lockObject;

protected:
    // For single members that `lockObject` guards.
    template <class T>
    T Read(const T& member) {
        const std::lock_guard lock(lockObject);
        return member;
    }
    template <class T>
    void Write(T& member, T value) {
        const std::lock_guard lock(lockObject);
        member = std::move(value);
    }
    template <class T>
    int SizeOf(const T& jobs) {
        const std::lock_guard lock(lockObject);
        return static_cast<int>(jobs.size());
    }

private:
    void CheckHasMessge() {
        if (!OnUpdateCheck()) Remove();
    }
    engine::Action Poll() {
        return engine::Action::To<&BaseThreadEventHelper::CheckHasMessge>(this);
    }

    bool isExecuting_ = false;
};

}  // namespace game
