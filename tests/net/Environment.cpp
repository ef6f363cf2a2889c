#include <gtest/gtest.h>

#include "core/Bindings.h"
#include "core/config/BuildSettings.h"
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
        engine::Device::SetPaths(folder_.Path(), folder_.Path());
        static const bool isDescribed =
            (DescribeCore(), DescribeScript(), DescribeNet(), true);  // tests are repeated
        ASSERT_TRUE(isDescribed);
        BuildSettings::Read(BUILD_SETTINGS);
    }

private:
    TemporaryFolder folder_;
};

const auto* const environment = testing::AddGlobalTestEnvironment(new NetEnvironment);

}  // namespace
}  // namespace game
