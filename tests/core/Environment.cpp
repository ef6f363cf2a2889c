#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <string>

#include "core/Bindings.h"
#include "engine/system/Device.h"

namespace game {
namespace {

/// What every test of the core finds ready: a data folder of its own, and the classes for scripts.
class CoreEnvironment : public testing::Environment {
public:
    void SetUp() override {
        if (!folder_.empty()) return;  // the tests are repeated
        folder_ = std::filesystem::temp_directory_path() / "core-test-XXXXXX";
        ASSERT_NE(mkdtemp(folder_.data()), nullptr);
        engine::Device::SetPaths(folder_, folder_);
        DescribeCore();
    }
    ~CoreEnvironment() override { std::filesystem::remove_all(folder_); }

private:
    std::string folder_;
};

const auto* const environment = testing::AddGlobalTestEnvironment(new CoreEnvironment);

}  // namespace
}  // namespace game
