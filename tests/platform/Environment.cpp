#include <gtest/gtest.h>

#include "core/Bindings.h"
#include "core/config/BuildSettings.h"
#include "engine/system/Device.h"
#include "net/Bindings.h"
#include "platform/Bindings.h"
#include "session/Bindings.h"
#include "tests/TemporaryFolder.h"

namespace game {
namespace {

/// What every test of this layer finds ready: a data folder, the classes for scripts, and the
/// sample's keys.
class FeaturesEnvironment : public testing::Environment {
public:
    void SetUp() override {
        engine::Device::SetPaths(folder_.Path(), folder_.Path());
        static const bool isDescribed =  // tests are repeated
            (DescribeCore(), DescribeNet(), DescribeSession(), DescribePlatform(), true);
        ASSERT_TRUE(isDescribed);
        BuildSettings::Read(BUILD_SETTINGS);
    }

private:
    TemporaryFolder folder_;
};

const auto* const environment = testing::AddGlobalTestEnvironment(new FeaturesEnvironment);

}  // namespace
}  // namespace game
