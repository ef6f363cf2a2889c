#include "core/frame/GameStateMgr.h"

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"

namespace game {

void GameStateMgr::setState(GameState state) {
    const bool isStory = state == GameState::GameStory;
    Change(isStory ? gs_ : state, isStory);
}

void GameStateMgr::EndStory() { Change(gs_, /*isInStory=*/false); }

void GameStateMgr::Change(GameState below, bool isInStory) {
    const GameState before = getState();
    gs_ = below;
    isInStory_ = isInStory;
    if (getState() == before) return;
    if (getState() != GameState::Loading) showWaitNotify();
    EventConnLua& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetInt(getStateInt());
    bus.SendEvent(EventNameDefine::EVENT_GAME_STATE_CHANGED);
}

}  // namespace game
