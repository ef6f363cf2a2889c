/*
 * Checks the settings from two sides: script lines that write and then read through
 * Core.SystemSetting, and C++ calls whose effect shows in the engine's frame limit and in
 * Preferences. The script cases share one client and build on one another. The second test follows
 * one setting across the login, where the stored key changes from the device's to the character's.
 */
#include <fmt/format.h>

#include "data/settings/SystemSetting.h"
#include "engine/Engine.h"
#include "engine/system/Preferences.h"
#include "net/socket/Session.h"
#include "tests/support/ClientTest.h"

namespace game {
namespace {

using engine::Preferences;
using SystemSettingTest = ClientTest;

TEST_F(SystemSettingTest, ScriptsReadWhatTheyHaveWritten) {
    // A row with an empty write reads what earlier rows left behind, so the rows can't be
    // reordered. Read as an integer, a float comes back in ten-thousandths without the rest:
    // 0.12345 gives 1234 and -0.25 gives -2500.
    const struct {
        const char* write;
        const char* read;
        const char* expected;
    } cases[] = {
        {"", "GetInt(103, false, 5000)", "5000"},
        {"", "GetFloat(3, false, 0.5)", "0.5"},
        {"SetFloat(3, 0.12345, false)", "GetInt(3, false)", "1234"},
        {"SetFloat(3, -0.25, false)", "GetFloat(3, false)", "-0.25"},
        {"", "GetConfigInt(3, false)", "-2500"},
        {"SetString(4, '3', false)", "GetInt(4, false)", "3"},
        {"", "GetConfigInt(4, false, 7)", "7"},
        {"DeleteKey(4, false)", "GetString(4, false, 'gone')", "gone"},
        {"SetConfigInt(200, 5, false)", "GetConfigInt(200, false, 7)", "7"},
        {"SetConfigInt(-1, 5, true)", "GetConfigInt(-1, true)", "0"},
        {"SetPlayerConfigInt(199, 5)", "GetConfigInt(199, true)", "5"},
        {"", "GetConfigInt(199, false, 9)", "9"},
        {"SetSystemPerformance(3)", "GetConfigInt(1, false)", "1"},
        {"SetSystemPerformance(2)", "GetConfigInt(1, false)", "1"},
        {"", "GetInt(105, false)", "2"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.write) + " " + c.read);
        if (*c.write != '\0') RunScript(std::string("Core.SystemSetting.") + c.write);
        EXPECT_EQ(Eval(std::string("Core.SystemSetting.") + c.read), c.expected);
    }
}

TEST_F(SystemSettingTest, ACharacterHasSettingsOfItsOwnOnceItIsLoggedIn) {
    constexpr int kFps = SettingFlagType::ConfigMaxFps;
    EXPECT_EQ(engine::Engine::FrameLimit(), 30);
    // Stored before the login, so it lands under the plain key SystemSetting_117, where the last
    // check still finds the 45.
    SystemSetting::SetInt(kFps, 45, false);
    SystemSetting::ConfigMaxFps(60);
    EXPECT_EQ(engine::Engine::FrameLimit(), 60);
    EXPECT_EQ(SystemSetting::GetConfigInt(kFps, true), 60);
    EXPECT_EQ(SystemSetting::GetInt(kFps, true), 45) << "the device's, and nothing was stored";

    EnterGame();
    EXPECT_FALSE(SystemSetting::Haskey(kFps, true));
    SystemSetting::ConfigMaxFps(50);
    const PlayerInfo& character = *Session::mLoginCharInfo;
    // After the login the key starts with the character's name and pid, which keeps the 50 apart
    // from the device's 45.
    EXPECT_EQ(Preferences::GetInt(
                  fmt::format("{}_{}_SystemSetting_117", character.PlayerName, character.pid)),
              50);
    EXPECT_EQ(Preferences::GetInt("SystemSetting_117"), 45);
}

}  // namespace
}  // namespace game
