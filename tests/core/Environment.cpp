#include <gtest/gtest.h>

#include <optional>

#include "core/Bindings.h"
#include "core/util/LocalizedText.h"
#include "engine/system/Device.h"
#include "tests/TemporaryFolder.h"

namespace game {
namespace {

/// What every test of the core finds ready: a data folder of its own, and the classes for scripts.
class CoreEnvironment : public testing::Environment {
public:
    void SetUp() override {
        folder_.emplace();
        engine::Device::SetPaths(folder_->Path(), folder_->Path());
        DescribeCore();
        LocalizedText::get.Set([](int id) { return std::to_string(id); });
    }

private:
    std::optional<TemporaryFolder> folder_;
};

const auto* const environment = testing::AddGlobalTestEnvironment(new CoreEnvironment);

}  // namespace
}  // namespace game
