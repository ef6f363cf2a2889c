#include "session/WaitClock.h"

#include <utility>

#include "core/events/EventMgr.h"
#include "core/events/EventNameDefine.h"
#include "core/time/TimeMgr.h"
#include "net/socket/NetManager.h"

namespace game {

void WaitClock::Start(float seconds) {
    TimeMgr::Instance().AddTimeInterval(
        kTimer, TimerStruct::Once(seconds, TimeInterval::To<&WaitClock::GiveUp>()));
    isRunning_ = true;
}

void WaitClock::Stop() {
    // A timer that is removed twice and then added again would be gone.
    if (std::exchange(isRunning_, false)) TimeMgr::Instance().RmvTimeInterval(kTimer);
}

void WaitClock::GiveUp(const std::string&, float) {
    isRunning_ = false;
    if (NetManager* connection = NetManager::Instance()) connection->ClearConnect();
    EventMgr::Instance().SendEvent(EventNameDefine::EVENT_SOCKET_CONNECTION_TIME_OUT);
}

}  // namespace game
