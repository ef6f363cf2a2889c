#include <gtest/gtest.h>

#include "core/config/AppConst.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "script/lua/LuaPreLoadStep.h"
#include "tests/script/LuaStart.h"

namespace game {

namespace {

struct Preload : testing::Test, LuaPreLoadStepTest {
    static Package::Files WithBoot(Package::Files files) {
        files.emplace_back(kScripts + "EngineMain.velt3d/RequireFile.lua", R"(
            function get_num_wait_require() return table.remove(asked, 1) or "" end
            function execute_require(path) require(path) end
            function require_all() isAllDone = true end)");
        return files;
    }

    engine::LogCapture log;
};

TEST_F(Preload, ModulesRunInTheOrderAskedForAndTenPerFrame) {
    Package::Files files;
    std::string expected;
    for (int i = 25; i > 0; --i) {
        // Every other one in a bundle of its own, so that texts arrive in another order.
        const std::string name = "m" + std::to_string(i);
        const std::string folder = i % 2 != 0 ? "LuaLogic/Many" : "Single";
        files.emplace_back(
            "hot_fix_file/ResFile/Lua/" + folder + (i % 2 != 0 ? ".velt3d/" : "/") + name + ".lua",
            "ran[#ran + 1] = '" + name + "'");
        RunScript("asked[#asked + 1] = '" + folder + "/" + name + "'");
        expected += name + " ";
    }
    const Package package(WithBoot(files), R"({"scrambled": true})");

    const std::vector<Frame> frames = Start();
    EXPECT_EQ(Eval("table.concat(ran, ' ') .. ' '"), expected);
    EXPECT_EQ(Eval("isAllDone"), "True");
    EXPECT_EQ(frames.back().progress, 12);
    for (std::size_t i = 1; i < frames.size(); ++i) {
        EXPECT_LE(frames[i].ran, frames[i - 1].ran + 10);
        EXPECT_GE(frames[i].progress, frames[i - 1].progress);
        if (i + 1 < frames.size()) EXPECT_EQ(frames[i].progress, int(frames[i].ran / 10));
    }
    EXPECT_EQ(thrown, std::vector<std::string>());
    EXPECT_EQ(log.Take(), std::vector<std::string>());
}

TEST_F(Preload, AFailedModuleIsLoggedAndTheOthersRun) {
    const std::string folder = kScripts + "Faulty.velt3d/";
    const Package package(WithBoot(
        {{folder + "throws.lua", "local t\nt.x = 1"},
         {folder + "endless.lua", "local function again() return 1 + again() end again()"},
         {folder + "late.lua", "ran[#ran + 1] = 'late'"},
         {folder + "last.lua", "ran[#ran + 1] = 'last' asked = {'LuaLogic/Faulty/late'}"}}));
    // The packer refuses a syntax error, but a downloaded script may have one.
    engine::WriteFile(AppConst::LocalActivityDir() + "typo.lua", "if then");
    RunScript(R"(asked = {"LuaLogic/Faulty/throws", "LuaLogic/Faulty/endless",
                          Core.AppConst.LocalActivityDir .. "typo.lua",
                          "LuaLogic/Faulty/missing", "noFolder",
                          "LuaLogic/Faulty/", "LuaLogic/Faulty/last"})");

    EXPECT_EQ(Start().back().progress, 12);
    EXPECT_EQ(Eval("table.concat(ran, ' ')"), "last late");
    EXPECT_EQ(Eval("isAllDone"), "True");
    ASSERT_EQ(thrown.size(), 3u);
    EXPECT_TRUE(thrown[0].starts_with("LuaLogic/Faulty/throws:2: ")) << thrown[0];
    EXPECT_NE(thrown[1].find("stack overflow"), std::string::npos) << thrown[1];
    EXPECT_LT(thrown[1].size(), 4000u);
    EXPECT_NE(thrown[2].find("typo.lua:1: "), std::string::npos) << thrown[2];
    const std::string told = testing::PrintToString(log.Take());
    for (const char* path : {"LuaLogic/Faulty/missing", "noFolder", "LuaLogic/Faulty/"}) {
        EXPECT_NE(told.find(path), std::string::npos) << told;
    }
}

TEST_F(Preload, WithoutABootModuleItFails) {
    const struct {
        const char* name;
        Package::Files files;
        const char* told;
    } cases[] = {
        {"none", {}, "RequireFile.lua"},
        {"without its functions",
         {{kScripts + "EngineMain.velt3d/RequireFile.lua", "function execute_require() end"}},
         "require_all"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const Package package(c.files);
        Restart();
        EXPECT_FALSE(step.HasFailed());
        step.CurStep();
        EXPECT_TRUE(step.HasFailed());
        const std::vector<std::string> told = log.Take();
        ASSERT_FALSE(told.empty());
        EXPECT_NE(told.back().find(c.told), std::string::npos) << told.back();
        EXPECT_EQ(step.CurStep(), 0);
    }
}

}  // namespace
}  // namespace game
