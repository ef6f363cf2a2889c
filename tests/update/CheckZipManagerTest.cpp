#include <filesystem>

#include "core/config/AppConst.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/util/QFileUtils.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "resource/bundles/SandBoxResManager.h"
#include "resource/tables/HotFixFileTableManager.h"
#include "tests/support/ClientTest.h"
#include "update/extract/CheckZipManager.h"
#include "update/version/AllVerCheck.h"

namespace game {
namespace {

struct CheckZipManagerTest : ClientTest {
    CheckZipManagerTest() {
        EventManager::Instance().RegistEvent(EventNameDefine::EVENT_ZIP_COMP, "test",
                                             EventHandler::Closure([this] { ++ends; }));
    }

    /// Returns whether the extraction has noted the package's version.
    bool Extract(void (CheckZipManager::*way)()) {
        ends = 0;
        engine::Preferences::Delete("allver_ver");
        (CheckZipManager::Instance().*way)();
        EXPECT_TRUE(RunUntil([this] { return ends > 0; }));
        RunFrames(10);
        EXPECT_EQ(ends, 1);
        return engine::Preferences::Has("allver_ver");
    }

    int ends = 0;
};

TEST_F(CheckZipManagerTest, CopiesPackZeroAndThenTheTable) {
    const std::string table = options.engine.packageFolder + "/hot_fix_file.ver.velt3d";
    std::filesystem::rename(table, table + ".away");
    EXPECT_FALSE(Extract(&CheckZipManager::Check)) << "a copy that was given up is no success";
    EXPECT_FALSE(TakeErrors().empty());

    std::filesystem::rename(table + ".away", table);
    EXPECT_TRUE(Extract(&CheckZipManager::Check));
    EXPECT_TRUE(AllVerCheck::HasLocalTable());
    for (const auto& bundle : HotFixFileTableManager::Instance().LocalInfo()->Bundles()) {
        const auto bytes = engine::ReadFile(AppConst::hotFixBundlePath() + bundle.path);
        EXPECT_EQ(bytes && BundleHash(bytes->View()) == bundle.hash, bundle.zipID == 0);
    }
}

TEST_F(CheckZipManagerTest, UnpacksArchivesAndEndsWhateverIsWrongWithThem) {
    const std::string folder = options.engine.packageFolder + "/0/";
    QFileUtils::CreateDir(folder);
    for (int i = 0; i < 9; ++i) {
        std::filesystem::copy(i < 8 ? "tests/fuzz/archives/two" : "tests/fuzz/archives/outside",
                              folder + std::to_string(i) + ".zip");
    }
    const struct {
        const char* config;
        const char* error;
    } cases[] = {
        {"", "解析config有误1"},
        {"8,16", "解析config有误2"},
        {"8|many", "解析config有误3"},
        {"8|17", "too few files"},
        {"9|17", "leads out of its folder"},
        {" 8 | 16\n", nullptr},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.config);
        engine::WriteFile(folder + "config.txt", c.config);
        EXPECT_EQ(Extract(&CheckZipManager::ExecuteZipBy7lzip), c.error == nullptr);
        const std::vector<std::string> errors = TakeErrors();
        ASSERT_EQ(errors.empty(), c.error == nullptr);
        if (c.error != nullptr) EXPECT_NE(errors[0].find(c.error), std::string::npos) << errors[0];
    }
    EXPECT_EQ(engine::ReadFile(AppConst::hotFixBundlePath() + "Test/one.velt3d")->View().size(),
              6000u);
    EXPECT_TRUE(SandBoxResManager::Instance().IsContains("Test/one.velt3d"));
    EXPECT_FALSE(QFileUtils::Exists(AppConst::LoaclDataPath() + "outside"));
}

}  // namespace
}  // namespace game
