#include "core/frame/GameStateMgr.h"

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"

namespace game {

void GameStateMgr::setState(GameState state) {
    if (state == gs_) return;
    gs_ = state;
    if (state != GameState::Loading) showWaitNotify();
    EventConnLua& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetInt(getStateInt());
    bus.SendEvent(EventNameDefine::EVENT_GAME_STATE_CHANGED);
}

}  // namespace game
