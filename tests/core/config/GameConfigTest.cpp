/*
 * Writes a game_config.txt into a temporary package, lets GameConfig load it and checks the
 * values, the log and the case without a file. Load drives the start-up by hand: Init begins it,
 * and a loop then turns background work, web requests and frames until it counts as finished.
 * GameConfig and the device paths are global, so the fixture puts the former package path back.
 * The last test needs no file and reads the download limits from a Lua state.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "core/config/GameConfig.h"
#include "core/frame/Coroutine_Runner.h"
#include "core/util/Debuger.h"
#include "engine/base/Lockstep.h"
#include "engine/base/Log.h"
#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Device.h"
#include "engine/system/WebRequest.h"
#include "tests/core/Scrambled.h"
#include "tests/engine/Frame.h"
#include "tests/support/ScopedUpcall.h"

namespace game {
namespace {

using engine::Device;

/// An installed package of its own.
class GameConfigTest : public testing::Test {
protected:
    GameConfigTest() {
        UseFileKey();
        Device::SetPaths(Device::PersistentPath(), package_.Path());
        engine::SceneObject::Create("runner").Add<Coroutine_Runner>();
    }
    ~GameConfigTest() override {
        engine::DestroyNow(&Coroutine_Runner::Instance->Owner());
        engine::DeletePending();
        Device::SetPaths(Device::PersistentPath(), formerPackage_);
    }

    /// Whether the completion action ran before the load counted as finished.
    bool Load() {
        bool completed = false;
        config_.Init(engine::Action::Closure([&] { completed = !config_.IsCompInit(); }));
        // Ten rounds are the limit, so a load that never finishes fails the check below instead of
        // hanging the test.
        for (int i = 0; i < 10 && !config_.IsCompInit(); ++i) {
            engine::Lockstep::SettleAll();
            engine::WebRequest::RunFrame();
            engine::RunFrames();
        }
        EXPECT_TRUE(config_.IsCompInit());
        return completed;
    }

    GameConfig& config_ = GameConfig::Instance();
    TemporaryFolder package_;
    // Member initialisers run before the constructor's body, so this still holds the path from
    // before SetPaths.
    std::string formerPackage_ = Device::DataPath();
};

TEST_F(GameConfigTest, ReadsTheLinesOfThePackage) {
    // The text mixes all three line endings and puts a tab before one key and an ideographic space
    // after its value. Neither may end up in the key or the value.
    package_.Write("game_config.txt",
                   "#@" + ScrambledText(u"\r\nplatform=3\r\n\tshow_ver=\u7248\u672c \u3000\r"
                                        u"game_ver=new\nspace = 5 \ntwice=1\ntwice=2\nempty=\n"
                                        u"ams_url=http://host?a=b\nno value\nnumber=-1.5\n"
                                        u"on=1\nword=true\npackage_type=7"));
    EXPECT_TRUE(Load());

    EXPECT_EQ(config_.GetIntValue("platform"), 3);
    EXPECT_EQ(config_.GetStringValue("show_ver"), "\u7248\u672c");
    // Text that is no number gives 0, as an empty value does, while a missing key gives -1. For
    // floats a missing key gives 0.
    EXPECT_EQ(config_.GetIntValue("game_ver"), 0);
    EXPECT_EQ(config_.GetIntValue("missing"), -1);
    // Blanks are not removed around the "=", so "space = 5" is found under "space " with the
    // blank, and its value still reads as 5.
    EXPECT_EQ(config_.GetIntValue("space"), -1);
    EXPECT_EQ(config_.GetIntValue("space "), 5);
    // The later of two lines with the same key wins.
    EXPECT_EQ(config_.GetIntValue("twice"), 2);
    EXPECT_EQ(config_.GetIntValue("empty"), 0);
    EXPECT_EQ(config_.GetIntValue("ams_url"), -1);  // a second "=" spoils the line
    EXPECT_EQ(config_.GetFloatValue("number"), -1.5f);
    EXPECT_EQ(config_.GetFloatValue("missing"), 0);
    EXPECT_TRUE(config_.GetBoolValue("on"));
    // The value 1 counts as true, the word "true" does not.
    EXPECT_FALSE(config_.GetBoolValue("word"));
    EXPECT_EQ(config_.PackageType(), static_cast<ePackageType>(7));
}

TEST_F(GameConfigTest, TakesPlainFilesToo) {
    // The file starts with a byte order mark, which must not become part of the first key.
    package_.Write("game_config.txt", "\uFEFFfirst_key=1\npackage_type=2\npackage_type=-1");
    EXPECT_TRUE(Load());
    EXPECT_EQ(config_.GetIntValue("first_key"), 1);
    // The later line would win, so this shows that -1 is not taken over as a package type.
    EXPECT_NE(config_.PackageType(), static_cast<ePackageType>(-1));

    // Here "@" is the second character, as in the "#@" that starts other files, yet the line has
    // to stay whole.
    package_.Write("game_config.txt", "v@same_line=2");
    EXPECT_TRUE(Load());
    EXPECT_EQ(config_.GetIntValue("v@same_line"), 2);
}

TEST_F(GameConfigTest, LogsWhatItReadButNoSecrets) {
    package_.Write("game_config.txt", "#@\ndata_ver=271828\npralixAppId=314159\n");
    EXPECT_TRUE(Load());
    EXPECT_EQ(config_.GetStringValue("pralixAppId"), "314159");

    std::string log;
    for (const auto& file : std::filesystem::directory_iterator(Debuger::LogSavePath())) {
        std::ifstream text(file.path());
        log.append(std::istreambuf_iterator(text), {});
    }
    // Finding the harmless value first proves that the load was logged, so the missing id below
    // means something.
    EXPECT_NE(log.find("包体内版本加载完毕==>data_ver = 271828"), std::string::npos);
    EXPECT_EQ(log.find("314159"), std::string::npos);
}

TEST_F(GameConfigTest, WithoutAFileTheStartUpWaits) {
    engine::LogCapture errors;
    // Load still expects the configuration to count as finished. False therefore means that the
    // completion action had not run by then.
    EXPECT_FALSE(Load());
    EXPECT_EQ(errors.Take().size(), 1u);
}

TEST_F(GameConfigTest, ScriptsSetTheLimitsOfDownloads) {
    engine::Lua lua;
    // Declared after the Lua state and so destroyed before it, which keeps the lookup from
    // outliving the state it refers to.
    const ScopedUpcall globals(GameConfig::scriptGlobal,
                               [&](const std::string& name) { return lua.Globals()->Get(name); });
    // Scripts give byte limits in units of 1024: 100 becomes 102400, 10 / 2 becomes 5120, and 1 <<
    // 32 becomes 1 << 42, which needs 64 bits. Ticks are taken as they are.
    const struct {
        const char* name;
        const char* table;
        std::int64_t silentBytes;
        int ticks;
        std::int64_t bytes;
    } cases[] = {
        {"no table", "", 307200, 5000, 1024},
        {"numbers",
         "GameConfig = {silent_limit_bytes = 100, timeout_check_tick = 7, "
         "timeout_check_bytes = 10 / 2}",
         102400, 7, 5120},
        {"nothing in it", "GameConfig = {timeout_check_tick = 'soon'}", 307200, 5000, 1024},
        {"more than 32 bits", "GameConfig = {silent_limit_bytes = 1 << 32}", std::int64_t{1} << 42,
         5000, 1024},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        lua.Run(c.table, "test");
        // Runs after each new table. The third case follows one with valid numbers, so it also
        // shows that the defaults come back instead of the former values.
        config_.InitLuaGameConfig();
        EXPECT_EQ(config_.SilentLimitBytes(), c.silentBytes);
        EXPECT_EQ(config_.TimeOutTick(), c.ticks);
        EXPECT_EQ(config_.TimeOutBytes(), c.bytes);
    }
}

}  // namespace
}  // namespace game
