#include <filesystem>
#include <vector>

#include "app/FirstScene.h"
#include "engine/asset/Bundle.h"
#include "tests/support/ClientTest.h"

namespace game {
namespace {

struct SampleTest : ClientTest {
    SampleTest() : ClientTest(Stage::NotStarted) {}
};

// An unknown class, field, layer or asset is an error in the log, which fails the test.
TEST_F(SampleTest, EveryTemplateLoads) {
    MakeFirstScene();                      // which names the layers
    std::vector<engine::Bundle*> bundles;  // all are open, since templates refer to other bundles
    for (const auto& file : std::filesystem::recursive_directory_iterator(SamplePackage())) {
        if (!file.is_regular_file() || file.path().extension() != ".velt3d") continue;
        bundles.push_back(engine::Bundle::OpenFile(file.path()));
        ASSERT_NE(bundles.back(), nullptr) << file.path();
    }
    int templates = 0;
    for (engine::Bundle* bundle : bundles) {
        for (const std::string& name : bundle->Names()) {
            const engine::Object* asset = bundle->Load(name);
            EXPECT_NE(asset, nullptr) << bundle->Name() << ": " << name;
            templates += dynamic_cast<const engine::SceneObject*>(asset) != nullptr;
        }
    }
    EXPECT_GT(templates, 40);
}

}  // namespace
}  // namespace game
