#include <gtest/gtest.h>

#include <optional>

#include "core/Bindings.h"
#include "core/config/BuildSettings.h"
#include "core/frame/GameStateMgr.h"
#include "engine/system/Device.h"
#include "net/Bindings.h"
#include "script/Bindings.h"
#include "tests/TemporaryFolder.h"

namespace game {
namespace {

/// What every test of the network finds ready: a data folder, the classes for scripts, and the keys
/// that the local server has, too.
class NetEnvironment : public testing::Environment {
public:
    void SetUp() override {
        folder_.emplace();
        engine::Device::SetPaths(folder_->Path(), folder_->Path());
        DescribeCore();
        DescribeScript();
        DescribeNet();
        GameStateMgr::showWaitNotify.Set([] {});
        BuildSettings::Read(BUILD_SETTINGS);
    }

private:
    std::optional<TemporaryFolder> folder_;
};

const auto* const environment = testing::AddGlobalTestEnvironment(new NetEnvironment);

}  // namespace
}  // namespace game
