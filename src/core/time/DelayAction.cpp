/*
 * Wraps the action in a one-shot timer of TimeMgr that ignores the name and the seconds left; an
 * empty action adds no timer.
 */
#include "core/time/DelayAction.h"

#include <string>
#include <utility>

namespace game {

void DelayAction::DelayInvoke(TimeMgr::Name name, float time, engine::Action act) {
    if (!act) return;
    auto callback =
        TimeInterval::Closure([act = std::move(act)](const std::string&, float) { act(); });
    TimeMgr::Instance().AddTimeInterval(name, TimerStruct::Once(time, std::move(callback)));
}

}  // namespace game
