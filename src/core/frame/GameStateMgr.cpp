/*
 * Keeps a base state and a story flag, and reports a change only when the state that they yield
 * together differs from before.
 */
#include "core/frame/GameStateMgr.h"

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"

namespace game {

void GameStateMgr::setState(GameState state) {
    const bool isStory = state == GameState::GameStory;
    // From InGame, GameStory leaves gs_ at InGame and raises the flag; a following Login
    // overwrites gs_ and clears the flag.
    Change(isStory ? gs_ : state, isStory);
}

void GameStateMgr::EndStory() { Change(gs_, /*isInStory=*/false); }

void GameStateMgr::Change(GameState below, bool isInStory) {
    const GameState before = getState();
    gs_ = below;
    isInStory_ = isInStory;
    const GameState now = getState();
    if (now == before) return;
    if (now != GameState::Loading) showWaitNotify();
    if (getState() != now) return;  // a notice has changed the state again, and reported it
    EventConnLua& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetInt(getStateInt());
    bus.SendEvent(EventNameDefine::EVENT_GAME_STATE_CHANGED);
}

}  // namespace game
