#include <gtest/gtest.h>

#include <string>

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/GameStateMgr.h"
#include "tests/support/ScopedUpcall.h"

namespace game {
namespace {

TEST(GameStateMgr, TellsScriptsAndNoticesOfEachChange) {
    std::string told;
    const ScopedUpcall notices(GameStateMgr::showWaitNotify, [&] {
        told += "notices in " + std::to_string(GameStateMgr::getStateInt()) + " ";
    });
    const auto listener = EventConnLuaHandler::Closure([&](const DataPacket::Pointer& packet) {
        told += "state " + std::to_string(packet->GetInt(0)) + " ";
    });
    EventConnLua& bus = EventConnLua::Instance();
    bus.RegistEvent(EventNameDefine::EVENT_GAME_STATE_CHANGED, "test", listener);

    GameStateMgr::setState(GameState::Loading);
    EXPECT_EQ(std::exchange(told, {}), "state 3 ");
    GameStateMgr::SetStateInt(4);
    EXPECT_EQ(std::exchange(told, {}), "notices in 4 state 4 ");
    GameStateMgr::setState(GameState::InGame);
    EXPECT_EQ(told, "");

    bus.RemoveEvent(EventNameDefine::EVENT_GAME_STATE_CHANGED, "test", listener);
    GameStateMgr::setState(GameState::Idle);
}

}  // namespace
}  // namespace game
