#pragma once

#include <string>

#include "core/config/GameConfig.h"
#include "engine/system/Device.h"
#include "tests/net/WebService.h"

namespace game {

/// A client whose package names this test's web service.
class PackageTest : public WebServiceTest {
protected:
    PackageTest() {
        HttpManager::Instance();  // and with it "GameMain"
        Configure("");
    }

    /// Reads a package's configuration with these lines.
    void Configure(const std::string& lines) {
        folder_.Write("game_config.txt", "#@\nams_url=" + Address("/k9v-ams") + "\n" + lines);
        const std::string package = engine::Device::DataPath();
        engine::Device::SetPaths(engine::Device::PersistentPath(), folder_.Path());
        GameConfig::Instance().Init(nullptr);
        Frames();
        engine::Device::SetPaths(engine::Device::PersistentPath(), package);
    }
};

}  // namespace game
