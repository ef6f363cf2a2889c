#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <map>

#include "core/events/DataPacketPool.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/time/DelayedTaskMgr.h"
#include "core/time/TimersManager.h"
#include "data/settings/SystemSetting.h"
#include "net/socket/Session.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/pools/CacheObjects.h"
#include "script/lua/LuaPreLoadStep.h"
#include "session/Global.h"
#include "tests/support/ClientTest.h"
#include "update/chain/ResPreLoadStep.h"

namespace game {
namespace {

/// The sample with other lists of what is loaded ahead.
struct EnvironmentConfigMgrTest : ClientTest {
    EnvironmentConfigMgrTest()
        : ClientTest(Stage::NotStarted, {{"hot_fix_file/ResFile/Kept.txt", "k"},
                                         {"hot_fix_file/ResFile/Login.txt", "l"},
                                         {"hot_fix_file/ResFile/Own.txt", "o"},
                                         {"hot_fix_file/ResFile/Other.txt", "o"},
                                         {"hot_fix_file/ResFile/Common.txt", "c"}}) {
        EventManager::Instance().RegistEvent(
            EventNameDefine::EVENT_STARTUP_PROGRESS_CHANGE, "test",
            EventHandler2::Closure([this](std::int64_t done, std::int64_t all) {
                units = done;
                total = all;
            }));
    }

    /// Starts the client, and lets the scripts answer with these lists once they are up.
    void StartWith(const std::map<std::string, std::string>& lists) {
        Start();
        ASSERT_TRUE(RunUntil([] { return LuaPreLoadStep::Instance().isCompAll(); }));
        for (const auto& [query, names] : lists) {
            OverrideQueries(fmt::format(
                "function {}() return Core.GameDataLoad.Data:SetString('{}') end", query, names));
        }
    }

    static bool IsCached(const char* name) {
        const auto entry = CacheObjects::GetCacheObject(name);
        return entry && entry->oAsset;
    }

    std::int64_t units = 0;
    std::int64_t total = 0;
};

TEST_F(EnvironmentConfigMgrTest, ComponentsAndManagersStartOneSubStepPerFrame) {
    StartWith({});
    const engine::SceneObject& root = Global::Instance().Owner();
    std::string order;
    bool hasTaskRun = false;
    DelayedTaskMgr::Instance().AddTask(
        0, DelayedTaskMgr::OnExecute::Closure([&](int) { hasTaskRun = true; }), 0);
    const std::pair<const char*, std::function<bool()>> parts[] = {
        {"session",
         [&] { return root.Get("NetManager") != nullptr && root.Get("GameMain") != nullptr; }},
        {"server", [&] { return root.Get("UIServer") != nullptr; }},
        {"timers", [&] { return root.Get<TimersManager>() != nullptr; }},
        {"tasks", [&] { return hasTaskRun; }}};
    for (const auto& [name, isUp] : parts) {
        ASSERT_TRUE(RunUntil(isUp, 1)) << name;
        order += fmt::format("{} at {}, ", name, units);
    }
    EXPECT_EQ(order, "session at 19, server at 21, timers at 23, tasks at 28, ");
    FinishStartUp();
    EXPECT_EQ(units, 53);
    EXPECT_EQ(total, 53);
}

TEST_F(EnvironmentConfigMgrTest, StoreReviewPreloadsNothing) {
    Server(R"(web checkVersionByClient answer {"isshstate": 1})");
    StartWith({{"getPreConstResData", "Kept"}});
    FinishStartUp();
    EXPECT_EQ(total, 43);
    EXPECT_FALSE(IsCached("Kept"));
}

TEST_F(EnvironmentConfigMgrTest, ReachesTheLoginWhateverTheListsName) {
    StartWith({{"getDontUnloadRes", "ResFile/Kept.velt3d"},
               {"getPreConstResData", " Kept ; ;Kept;Missing"},
               {"getPreLoginData", "Login;../../../secret"}});
    FinishStartUp();
    EXPECT_FALSE(TakeErrors().empty());
    EXPECT_TRUE(IsCached("Kept"));
    EXPECT_FALSE(IsCached("Missing"));
    EXPECT_TRUE(IsCached("Login"));
    EXPECT_EQ(DataPacketPool::Count(), 0);

    ResPreLoadStep::Instance().UnloadLoginRes();
    ResLoadDataManager::Instance().Unload(BundlePath("ResFile/Kept.velt3d"), true);
    EXPECT_FALSE(IsCached("Login"));
    EXPECT_TRUE(IsCached("Kept"));
    TakeErrors();
}

TEST_F(EnvironmentConfigMgrTest, MissingTablesAreReportedAndDoNotHoldTheStart) {
    for (const char* table : {"asset_bundle_rely_table", "Res/Table/sprite_key_table"}) {
        // With files of its own the test has a copy of the package.
        ASSERT_TRUE(std::filesystem::remove(
            fmt::format("{}/hot_fix_file/{}.velt3d", options.engine.packageFolder, table)));
    }
    Start();
    FinishStartUp();
    const std::vector<std::string> errors = TakeErrors();
    EXPECT_TRUE(std::ranges::any_of(errors, [](const std::string& error) {
        return error.find("项目中不存在表格asset_bundle_rely_table") != std::string::npos;
    }));
}

struct SkillPreLoadTest : EnvironmentConfigMgrTest, testing::WithParamInterface<int> {};

TEST_P(SkillPreLoadTest, EnteringLoadsTheOwnClassAndAboveLowQualityTheOthers) {
    StartWith({{"getPreSkillResZS", "Own"},
               {"getPreSkillResFS", "Other"},
               {"getPreSkillResCommon", "Common"}});
    FinishStartUp();
    SystemSetting::SetSystemPerformance(GetParam());
    EXPECT_FALSE(IsCached("Own"));
    EnterGame();
    ASSERT_EQ(Session::mLoginCharInfo->mclass, 1);
    EXPECT_TRUE(IsCached("Own"));
    EXPECT_TRUE(IsCached("Common"));
    EXPECT_EQ(IsCached("Other"), GetParam() > 1);
}

INSTANTIATE_TEST_SUITE_P(Performance, SkillPreLoadTest, testing::Values(1, 3));

}  // namespace
}  // namespace game
