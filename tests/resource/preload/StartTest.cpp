#include <gtest/gtest.h>

#include "core/events/DataPacketPool.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "engine/base/Log.h"
#include "resource/ResourceDoors.h"
#include "resource/pools/CacheObjects.h"
#include "resource/preload/AssetBundleRelyTableStep.h"
#include "resource/preload/EnvironmentConfigMgr.h"
#include "resource/preload/NetWorkInitStep.h"
#include "resource/preload/ResDontUnloadStep.h"
#include "resource/preload/ResPreLoadStep.h"
#include "resource/preload/ScriptInitStep.h"
#include "resource/preload/SkillPreLoadStep.h"
#include "resource/preload/TablePreLoadStep.h"
#include "tests/resource/Package.h"

namespace game {
namespace {

DataPacket::Pointer AnswerQuery(const std::string& query) {
    const std::pair<const char*, const char*> answers[] = {
        {"getDontUnloadRes", "ResFile/Kept.velt3d"},
        {"getPreConstResData", " Kept ; ;Kept;Missing"},
        {"getPreLoginData", "Login;../../../secret"},
        {"getPreSkillResFS", "Own"},
        {"getPreSkillResCommon", "Common"},
    };
    for (const auto& [name, text] : answers) {
        if (query != name) continue;
        auto packet = std::make_shared<DataPacket>();
        packet->SetString(text);
        return packet;
    }
    return nullptr;
}

// The steps run once in a process, so this is one road.
TEST(Start, ReachesTheLoginWindowWhateverIsMissing) {
    const Package package({{"hot_fix_file/ResFile/Kept.txt", "k"},
                           {"hot_fix_file/ResFile/Login.json", Needing({"ResFile/LoginPicture"})},
                           {"hot_fix_file/ResFile/LoginPicture.txt", "l"},
                           {"hot_fix_file/ResFile/Own.txt", "o"},
                           {"hot_fix_file/ResFile/Common.txt", "c"}});
    for (const char* table : {"asset_bundle_rely_table", "Res/Table/sprite_key_table"}) {
        std::filesystem::remove(package.Folder() / ("out/hot_fix_file/" + std::string(table)) +
                                ".velt3d");
    }
    std::string order;
    ResourceDoors::scriptData = decltype(ResourceDoors::scriptData)::To<&AnswerQuery>();
    ResourceDoors::startPanel = decltype(ResourceDoors::startPanel)::Closure(
        [&](bool isShown) { order += isShown ? "panel " : "no panel"; });
    ResourceDoors::scriptInitDone = decltype(ResourceDoors::scriptInitDone)::Closure(
        [&](int piece) { order += std::to_string(piece) + " "; });
    ResourceDoors::scriptInit[3] =
        engine::Action::Closure([] { throw std::runtime_error("a piece fails"); });
    ResourceDoors::netWorkInit[3] = engine::Action::Closure([&] { order += "net "; });
    ResourceDoors::startSteps = [] {
        return std::vector<IProgressStep*>{
            &AssetBundleRelyTableStep::Instance(), &ScriptInitStep::Instance(),
            &NetWorkInitStep::Instance(),          &TablePreLoadStep::Instance(),
            &ResDontUnloadStep::Instance(),        &ResPreLoadStep::Instance()};
    };
    std::int64_t units = 0;
    const auto progress = EventHandler2::Closure([&](std::int64_t done, std::int64_t total) {
        EXPECT_GE(done, units);
        EXPECT_EQ(total, 41);
        units = done;
    });
    const auto finish = EventHandler::Closure([&] { order += "login "; });
    auto& events = EventManager::Instance();
    events.RegistEvent(EventNameDefine::EVENT_STARTUP_PROGRESS_CHANGE, "test", progress);
    events.RegistEvent(EventNameDefine::EVENT_CONFIG_ENVIRON_COMP, "test", finish);

    engine::LogCapture log;
    SkillPreLoadStep::Instance().AddPreSkill();  // too early, and no harm
    EnvironmentConfigMgr::Instance().Init();
    for (int frame = 0; frame < 60 && order.find("no panel") == std::string::npos; ++frame) {
        try {
            RunFrames();
        } catch (const std::runtime_error&) {  // the entry component would log it
        }
    }
    EXPECT_EQ(order, "panel 0 1 2 4 5 6 net login no panel");
    EXPECT_EQ(units, 41);
    std::string told;
    for (const std::string& line : log.Take()) told += line + "\n";
    EXPECT_NE(told.find("项目中不存在表格asset_bundle_rely_table"), std::string::npos) << told;

    EXPECT_TRUE(CacheObjects::GetCacheObject("Kept")->oAsset);
    EXPECT_FALSE(CacheObjects::GetCacheObject("Missing")->oAsset);
    EXPECT_TRUE(CacheObjects::GetCacheObject("Login")->oAsset);
    ResPreLoadStep::Instance().UnloadLoginRes();
    EXPECT_FALSE(CacheObjects::GetCacheObject("Login")->oAsset);
    ResLoadDataManager::Instance().Unload("ResFile/Kept.velt3d", true);
    EXPECT_TRUE(CacheObjects::GetCacheObject("Kept")->oAsset);

    // A mage enters the game on a slow machine: no other class is loaded.
    ResourceDoors::characterClass = engine::Delegate<int()>::Closure([] { return 2; });
    SkillPreLoadStep::Instance().AddPreSkill();
    SkillPreLoadStep::Instance().AddPreSkill();
    RunFrames(10);
    EXPECT_TRUE(CacheObjects::GetCacheObject("Own")->oAsset);
    EXPECT_TRUE(CacheObjects::GetCacheObject("Common")->oAsset);
    EXPECT_EQ(DataPacketPool::Count(), 0);

    events.RemoveEvent(EventNameDefine::EVENT_STARTUP_PROGRESS_CHANGE, "test", progress);
    events.RemoveEvent(EventNameDefine::EVENT_CONFIG_ENVIRON_COMP, "test", finish);
}

}  // namespace
}  // namespace game
