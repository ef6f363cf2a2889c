#include <gtest/gtest.h>

#include "core/Doors.h"
#include "core/config/AppConst.h"
#include "core/config/DeviceModelConfig.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/ScreenOrientationListener.h"
#include "core/frame/Updater.h"
#include "core/util/QFileUtils.h"
#include "engine/asset/Template.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Device.h"
#include "tests/TemporaryFolder.h"

namespace game {
namespace {

using engine::Device;

TEST(AppConst, FoldersLieInTheDataFolder) {
    const TemporaryFolder data;
    const std::string former = Device::PersistentPath();
    Device::SetPaths(data.Path(), Device::DataPath());
    EXPECT_EQ(AppConst::hotFixBundlePath(), data / "quennadrel/hot_fix_file/");
    EXPECT_EQ(AppConst::LocalActivityDir(), data / "quennadrel/ActivityScript/");
    EXPECT_TRUE(QFileUtils::ExistsDir(AppConst::LocalActivityDir()));
    Device::SetPaths(former, Device::DataPath());
}

TEST(AppConst, ThePlatformsDeviceIdWins) {
    Device::Override("id", "machine");
    EXPECT_EQ(AppConst::GetdeviceUniqueId(), "machine");
    AppConst::SetdeviceUniqueId("platform");
    EXPECT_EQ(AppConst::GetdeviceUniqueId(), "platform");
    AppConst::SetdeviceUniqueId("");
    Device::Override("id", "");
}

TEST(ScreenOrientationListener, TellsOfEachTurnToAnotherLandscapeSide) {
    int turns = 0;
    const auto count = EventConnLuaHandler::Closure([&](const DataPacket::Pointer&) { ++turns; });
    EventConnLua& bus = EventConnLua::Instance();
    bus.RegistEvent(EventNameDefine::EVENT_SCREEN_ORIENTATION_CHANGE, "test", count);
    const auto turn = [&](engine::Orientation to) {
        Device::Override("orientation", std::to_string(static_cast<int>(to)));
        Updater::Instance().OnUpdate();
        Updater::Instance().OnUpdate();
        return std::exchange(turns, 0);
    };

    for (const int hasNotch : {0, 1}) {
        SCOPED_TRACE(hasNotch);
        Doors::globalSetting = engine::Delegate<int(int)>::Closure(
            [=](int number) { return number == 120 ? hasNotch : 0; });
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

    engine::FreeBuried();
    Device::Override("orientation", "");
    Doors::globalSetting = nullptr;
    bus.RemoveEvent(EventNameDefine::EVENT_SCREEN_ORIENTATION_CHANGE, "test", count);
}

TEST(DeviceModelConfig, TheFirstEntryForADeviceCounts) {
    engine::SceneObject* config = engine::ParseTemplate(R"({"components": [{
        "class": "DeviceModelConfig", "m_DeviceModels": [
            {"m_ModelName": "phone", "m_QualityLevel": 3},
            {"m_ModelName": "phone", "m_QualityLevel": "Fast"},
            {"m_ModelName": "Tablet", "m_QualityLevel": "Fantastic"}]}]})",
                                                        "config");
    ASSERT_NE(config, nullptr);
    const auto levelOf = [&](const char* model) {
        Device::Override("model", model);
        return config->Get<DeviceModelConfig>()->GetDefaultQualityLevel();
    };
    EXPECT_EQ(levelOf("phone"), QualityLevelType::Good);
    EXPECT_EQ(levelOf("Tablet"), QualityLevelType::Fantastic);
    EXPECT_EQ(levelOf("tablet"), QualityLevelType::None);
    Device::Override("model", "");
    engine::DestroyNow(config);
    engine::FreeBuried();
}

}  // namespace
}  // namespace game
