#pragma once

#include "core/time/TimeMgr.h"

namespace game {

/// Runs an action once after seconds of game time, as the timer of that name. A negative time never
/// runs it.
class DelayAction {
public:
    static void DelayInvoke(TimeMgr::Name name, float time, engine::Action act);
};

}  // namespace game
