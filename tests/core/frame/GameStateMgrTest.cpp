#include <gtest/gtest.h>

#include <string>
#include <vector>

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

TEST(GameStateMgr, AStoryLiesOverTheStateUntilEitherEnds) {
    const ScopedUpcall notices(GameStateMgr::showWaitNotify, [] {});
    std::string told;
    const auto listener = EventConnLuaHandler::Closure(
        [&](const DataPacket::Pointer& packet) { told += std::to_string(packet->GetInt(0)); });
    EventConnLua::Instance().RegistEvent(EventNameDefine::EVENT_GAME_STATE_CHANGED, "test",
                                         listener);
    constexpr auto kEnd = static_cast<GameState>(-1);  // of the story
    using enum GameState;
    const struct {
        const char* name;
        std::vector<GameState> steps;
        std::string told;
        GameState state, below;
    } cases[] = {
        {"covers the game", {InGame, GameStory}, "45", GameStory, InGame},
        {"uncovers it", {InGame, GameStory, GameStory, kEnd, kEnd}, "454", InGame, InGame},
        {"a load ends it", {InGame, GameStory, Loading, kEnd}, "453", Loading, Loading},
        {"so does the game itself", {InGame, GameStory, InGame}, "454", InGame, InGame},
        {"nothing to end", {Loading, kEnd}, "3", Loading, Loading},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        GameStateMgr::setState(Idle);
        told.clear();
        for (const GameState step : c.steps) {
            step == kEnd ? GameStateMgr::EndStory() : GameStateMgr::setState(step);
        }
        EXPECT_EQ(told, c.told);
        EXPECT_EQ(GameStateMgr::getState(), c.state);
        EXPECT_EQ(GameStateMgr::StateBelowStory(), c.below);
    }
    EventConnLua::Instance().RemoveEvent(EventNameDefine::EVENT_GAME_STATE_CHANGED, "test",
                                         listener);
    GameStateMgr::setState(Idle);
}

}  // namespace
}  // namespace game
