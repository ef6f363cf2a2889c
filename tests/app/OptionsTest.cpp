#include <gtest/gtest.h>

#include <vector>

#include "app/Options.h"

namespace game {
namespace {

TEST(Options, AllOfThemReachTheClient) {
    const std::vector<const char*> given = {
        "--data", "d",        "--package", "p",           "--profile", "phone",    "--clock",
        "fixed",  "--size",   "640x48",    "--offscreen", "--play",    "a.lua",    "--frames",
        "1",      "--frames", "30",        "--shots",     "s",         "--server", "f"};
    const Options options = ReadOptions(given);
    EXPECT_EQ(options.engine.dataFolder, "d");
    EXPECT_EQ(options.engine.packageFolder, "p");
    EXPECT_EQ(options.profile, Profile::Phone);
    EXPECT_TRUE(options.engine.fixedClock);
    EXPECT_EQ(options.engine.width, 640);
    EXPECT_EQ(options.engine.height, 48);
    EXPECT_TRUE(options.engine.offscreen);
    EXPECT_EQ(options.engine.playFile, "a.lua");
    EXPECT_EQ(options.engine.frames, 30) << "the last one counts";
    EXPECT_EQ(options.engine.shotsFolder, "s");
    EXPECT_EQ(options.serverFile, "f");
}

TEST(Options, InvalidOptionsAreReportedToThePlayer) {
    const struct {
        std::vector<const char*> given;
        const char* told;
    } cases[] = {
        {{"--offscren"}, "no option --offscren"},
        {{"--offscreen", "yes"}, "no option yes"},
        {{"--frames"}, "--frames needs N"},
        {{"--frames", "0"}, "--frames takes N, not \"0\""},
        {{"--frames", "9999999999"}, "--frames takes N, not \"9999999999\""},
        {{"--size", "1280"}, "--size takes WxH, not \"1280\""},
        {{"--size", "1280x720p"}, "--size takes WxH, not \"1280x720p\""},
        {{"--size", "1280x-1"}, "--size takes WxH, not \"1280x-1\""},
        {{"--clock", "Fixed"}, "--clock takes real|fixed, not \"Fixed\""},
        {{"--data", ""}, "--data takes DIR, not \"\""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.told);
        try {
            ReadOptions(c.given);
            ADD_FAILURE() << "was taken";
        } catch (const BadOption& bad) {
            EXPECT_STREQ(bad.what(), c.told);
        }
    }
}

}  // namespace
}  // namespace game
