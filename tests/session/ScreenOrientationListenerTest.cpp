#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "data/settings/SystemSetting.h"
#include "session/ScreenOrientationListener.h"
#include "tests/support/ClientTest.h"

namespace game {
namespace {

using ScreenOrientationListenerTest = ClientTest;

TEST_F(ScreenOrientationListenerTest, TellsOfEachTurnToAnotherLandscapeSide) {
    int turns = 0;
    const auto count = EventConnLuaHandler::Closure([&](const DataPacket::Pointer&) { ++turns; });
    EventConnLua& bus = EventConnLua::Instance();
    bus.RegistEvent(EventNameDefine::EVENT_SCREEN_ORIENTATION_CHANGE, "test", count);
    const auto turn = [&](engine::Orientation to) {
        engine::Device::Override("orientation", std::to_string(static_cast<int>(to)));
        RunFrames(2);
        return std::exchange(turns, 0);
    };

    for (const int hasNotch : {0, 1}) {
        SCOPED_TRACE(hasNotch);
        SystemSetting::SetInt(SettingFlagType::IsHairScreen, hasNotch, false);
        engine::SceneObject& object = engine::SceneObject::Create("listener");
        const auto& listener = object.Add<ScreenOrientationListener>();
        EXPECT_EQ(turn(engine::Orientation::LandscapeRight), hasNotch);
        EXPECT_EQ(turn(engine::Orientation::Portrait), 0);
        EXPECT_EQ(turn(engine::Orientation::LandscapeRight), 0);
        EXPECT_EQ(turn(engine::Orientation::LandscapeLeft), hasNotch);
        EXPECT_EQ(listener.CurOri(), hasNotch * 3);
        engine::DestroyNow(&object);
        EXPECT_EQ(turn(engine::Orientation::LandscapeRight), 0);
    }
}

}  // namespace
}  // namespace game
