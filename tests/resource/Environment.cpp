#include <gtest/gtest.h>

#include <vector>

#include "core/Bindings.h"
#include "core/frame/GameStateMgr.h"
#include "core/util/LocalizedText.h"
#include "engine/asset/Bundle.h"
#include "engine/lua/Describe.h"
#include "engine/scene/Component.h"
#include "resource/Bindings.h"
#include "tests/core/Scrambled.h"

namespace game {
namespace {

/// Holds assets of any kind, as the tests' templates want it.
class Shelf : public engine::Component {
public:
    std::vector<engine::Handle<engine::Object>> things;
};

class ResourceEnvironment : public testing::Environment {
public:
    void SetUp() override {
        UseFileKey();
        engine::RegisterAssetKinds();
        DescribeCore();
        LocalizedText::get.Set([](int id) { return std::to_string(id); });
        GameStateMgr::showWaitNotify.Set([] {});
        DescribeResource();
        engine::Describe<Shelf>("Shelf").Field<&Shelf::things>("things");
    }
};

const auto* const environment = testing::AddGlobalTestEnvironment(new ResourceEnvironment);

}  // namespace
}  // namespace game
