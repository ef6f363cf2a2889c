#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"

namespace game {

/// Asks the front end of every active kind of job once per frame, on the main thread, and logs what
/// workers report. It is part of the frame only while there is such a front end.
class ThreadEventHelperManager : public Singleton<ThreadEventHelperManager> {
public:
    void Register(engine::Action action);
    void Remove(const engine::Action& action);

    /// Any thread. The text is logged with the next poll.
    void AddErrorLog(std::string strContent);
    void PrintAllErrorLog();

    void OnUpdate();

private:
    friend class Singleton<ThreadEventHelperManager>;
    ThreadEventHelperManager() = default;

    engine::Multicast<void()> checkMessage_;
    std::mutex errorLock_;
    std::vector<std::string> errors_;  // guarded by the lock
};

}  // namespace game
