#include "engine/system/Files.h"
#include "tests/support/ClientTest.h"
#include "world/map/ClearAllResLogManager.h"

namespace game {
namespace {

using ClearAllResLogManagerTest = ClientTest;

TEST_F(ClearAllResLogManagerTest, FillsInTheTextsOfTheScripts) {
    ClearAllResLogManager& log = ClearAllResLogManager::Instance();
    log.oldSceneID = 1001;
    log.newSceneID = 1002;
    const std::string file = log.Save("a.velt3d\n", "b\n");
    EXPECT_TRUE(file.ends_with(")(1001-1002).txt")) << file;
    const std::string text(engine::ReadFile(file).value().View());
    EXPECT_NE(text.find("from scene 1001 to scene 1002\nmemory: "), std::string::npos) << text;
    EXPECT_TRUE(text.ends_with("bundles:\na.velt3d\nassets:\nb\n")) << text;
}

}  // namespace
}  // namespace game
