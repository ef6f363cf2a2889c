/*
 * Checks the folders and the device id that AppConst reports, and the quality level that
 * DeviceModelConfig picks for a device model. Paths and overrides of Device are global, so each
 * test puts back or empties what it has set.
 */
#include <gtest/gtest.h>

#include "core/config/AppConst.h"
#include "core/config/DeviceModelConfig.h"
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
    // Nothing in the test makes this folder, so asking for its path has to create it.
    EXPECT_TRUE(QFileUtils::ExistsDir(AppConst::LocalActivityDir()));
    Device::SetPaths(former, Device::DataPath());
}

TEST(AppConst, ThePlatformsDeviceIdWins) {
    Device::Override("id", "machine");
    EXPECT_EQ(AppConst::GetdeviceUniqueId(), "machine");
    AppConst::SetdeviceUniqueId("platform");
    EXPECT_EQ(AppConst::GetdeviceUniqueId(), "platform");
    // An empty id takes the platform's answer away again, so later tests do not see it.
    AppConst::SetdeviceUniqueId("");
    Device::Override("id", "");
}

TEST(DeviceModelConfig, TheFirstEntryForADeviceCounts) {
    // Levels may be numbers or names. "phone" appears twice, and its 3 wins over the later "Fast".
    // Names are compared with their case, so "tablet" does not find "Tablet" and gets None.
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
    engine::DeletePending();
}

}  // namespace
}  // namespace game
