#pragma once

#include <memory>

#include "engine/base/Delegate.h"

namespace game {

/// At most one action that waits in `DelayedTaskMgr`: a later one replaces it, also from inside the
/// action itself. It still runs when this object is gone.
class PendingAction {
public:
    void Start(float seconds, engine::Action action);
    void Cancel();

    /// Runs the action when a clip of that length has played. With a length of 0 it runs at once
    /// when forced, else never. Returns the length.
    float AfterClip(float clipSeconds, engine::Action action, bool force);

private:
    std::shared_ptr<int> slot_;  // shared with the task; -1 once that has run
};

}  // namespace game
