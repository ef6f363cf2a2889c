/*
 * Checks how Preferences keeps values in preferences.txt within the folder given to Open. Changes
 * stay in memory until Save, another Open or the system's warning writes them, or until RunFrame
 * hands them to a worker, for which Lockstep::SettleAll waits. Preferences and Time are shared by
 * all tests, so each test opens a folder of its own, and those that change the step of Time end by
 * setting it to 1/64.
 */
#include <SDL_events.h>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>

#include "engine/base/Lockstep.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/lua/Lua.h"
#include "engine/system/Preferences.h"
#include "engine/system/Window.h"
#include "tests/NoThreads.h"
#include "tests/TemporaryFolder.h"

namespace engine {
namespace {

using namespace std::string_literals;

TEST(Preferences, ValuesKeepTheirKindsOverRestarts) {
    const TemporaryFolder folder;
    Preferences::Open(folder.Path());
    Preferences::SetInt("level", 12);
    Preferences::SetFloat("volume", 0.1f);
    // Tabs and line breaks separate the fields of the file, so they must be escaped, and the
    // backslash with them. The suffix s keeps the zero byte, at which a plain C string would end.
    Preferences::SetString("name", "two\nlines\tand a \\n\0"s);
    Preferences::SetString("105\t", "34");
    Preferences::SetInt("gone", 1);
    Preferences::Delete("gone");

    // Nothing was saved by hand: opening again must first write what is still in memory.
    Preferences::Open(folder.Path());
    EXPECT_EQ(Preferences::GetInt("level"), 12);
    EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
    EXPECT_EQ(Preferences::GetString("name"), "two\nlines\tand a \\n\0"s);
    EXPECT_FALSE(Preferences::Has("gone"));
    // Whole numbers and decimal texts stand in for each other, other kinds do not.
    EXPECT_EQ(Preferences::GetString("level"), "12");
    EXPECT_EQ(Preferences::GetInt("105\t"), 34);
    EXPECT_EQ(Preferences::GetInt("name", 7), 7);
    // A decimal is not rounded to a whole number, so the default 7 comes back.
    EXPECT_EQ(Preferences::GetInt("volume", 7), 7);
    // The other way round it is the same: 12 is stored, but as a whole number, and the default is
    // given.
    EXPECT_EQ(Preferences::GetFloat("level", 7), 7);
    EXPECT_EQ(Preferences::GetString("volume", "none"), "none");

    Preferences::DeleteAll();
    Preferences::Open(folder.Path());
    EXPECT_FALSE(Preferences::Has("level"));
}

TEST(Preferences, ScriptsReadAndWriteThem) {
    const TemporaryFolder folder;
    Preferences::Open(folder.Path());
    Lua lua;
    lua.ExposeClasses("Core");
    EXPECT_EQ(lua.Run(R"(
        local Preferences = Core.Preferences
        Preferences.SetString("name", "Ann")
        return Preferences.GetString("name"), Preferences.GetString("none"), Preferences.GetInt("none", 3)
    )",
                      "test"),
              (ValueList{"Ann", "", ScriptNumber::Whole(3)}));
}

TEST(Preferences, AWriteThatFailsLeavesTheFileWhole) {
    const TemporaryFolder folder;
    Preferences::Open(folder.Path());
    Preferences::SetInt("level", 12);
    Preferences::Save();
    const std::string before = folder.Read("preferences.txt");

    // The disk is full after a few bytes.
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    // Lowers just the soft limit, since a process without privileges could not raise the hard one
    // again. The old file has 13 bytes and fits into 16, the new text does not.
    const rlimit small{16, limit.rlim_max};
    // A write beyond the limit also raises SIGXFSZ, which would end the process; ignored, it
    // leaves a plain error to the writer.
    const auto old = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &small);
    LogCapture log;
    Preferences::SetString("name", std::string(100, 'x'));
    Preferences::Save();
    // The limit holds for the whole process, so it goes back before anything else is written.
    setrlimit(RLIMIT_FSIZE, &limit);
    std::signal(SIGXFSZ, old);

    EXPECT_EQ(log.Take().size(), 1u);
    EXPECT_EQ(folder.Read("preferences.txt"), before);
    EXPECT_EQ(Preferences::GetString("name").size(), 100u);
    Preferences::Save();  // tries again
    Preferences::Open(folder.Path());
    EXPECT_EQ(Preferences::GetString("name").size(), 100u);
}

TEST(Preferences, AWorkerWritesTheChangesOfASecondTogether) {
    const TemporaryFolder folder;
    Preferences::Open(folder.Path());
    // Counts the frames that changed the file. The value grows with each frame, so a write cannot
    // go unnoticed, and SettleAll has the worker finish before the file is read again.
    const auto runFrames = [&](int count) {
        int writes = 0;
        for (int i = 0; i < count; ++i) {
            Preferences::SetInt("volume", Preferences::GetInt("volume") + 1);
            const std::string before = folder.Read("preferences.txt");
            Time::NextFrame();
            Preferences::RunFrame();
            Lockstep::SettleAll();
            if (folder.Read("preferences.txt") != before) ++writes;
        }
        return writes;
    };
    // Four frames make a second: the first three write nothing, and the next twelve, three
    // seconds, write three times.
    Time::Start(0.25f);
    EXPECT_EQ(runFrames(3), 0);
    EXPECT_EQ(runFrames(12), 3);
    Preferences::Save();
    // 3 and 12 frames have counted to 15; Save writes at once what still waits for its second.
    EXPECT_EQ(folder.Read("preferences.txt"), "int\tvolume\t15\n");
    {
        const NoThreads none;
        // Five frames are 1.25 seconds, so one write is due here too.
        EXPECT_EQ(runFrames(5), 1);
    }
    Time::Start(1.0f / 64);
}

TEST(Preferences, AnOlderTextNeverLandsOnANewerOne) {
    const TemporaryFolder folder;
    Preferences::Open(folder.Path());
    // Each frame lasts a whole second, so the change is due for writing in each round.
    Time::Start(1);
    // Which of the two writes comes last depends on the threads, so one round would prove little.
    for (int i = 0; i < 50; ++i) {
        Preferences::SetInt("version", 2 * i);
        Time::NextFrame();
        Preferences::RunFrame();  // its worker is still at it
        Preferences::SetInt("version", 2 * i + 1);
        // Writes the odd number while the worker may still hold the even one. If the worker's text
        // came last, the file would fall back from 2i + 1 to 2i.
        Preferences::Save();
        Lockstep::SettleAll();
        ASSERT_EQ(folder.Read("preferences.txt"), fmt::format("int\tversion\t{}\n", 2 * i + 1));
    }
    Time::Start(1.0f / 64);
}

TEST(Preferences, AreWrittenBeforeTheSystemStopsTheClient) {
    const TemporaryFolder folder;
    Window::Open({.title = "test", .width = 8, .height = 8, .offscreen = true});
    Preferences::Open(folder.Path());
    Preferences::SetInt("level", 12);
    SDL_Event event{};
    event.type = SDL_APP_WILLENTERBACKGROUND;
    // SDL calls its event watchers from within SDL_PushEvent, so the file has to be complete when
    // this returns. A phone may stop the program right after this event, before its loop turns
    // again.
    SDL_PushEvent(&event);  // nobody will read it from the queue
    EXPECT_EQ(folder.Read("preferences.txt"), "int\tlevel\t12\n");
    Window::Close();
}

TEST(Preferences, ADamagedFileIsSetAside) {
    const struct {
        const char* name;
        std::string text;
        int level;  // what can still be read of it
    } cases[] = {
        {"garbage", "\0\1\2\xff\n\t\t\n\t"s, 0},
        {"cut short", "int\tlevel\t12\nint\tage\t4", 12},
        {"unknown kind", "date\tday\t1\nint\tlevel\t12\n", 12},
        {"bad number", "int\tlevel\t1x\n", 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const TemporaryFolder folder;
        folder.Write("preferences.txt", c.text);
        LogCapture log;
        Preferences::Open(folder.Path());
        EXPECT_EQ(log.Take().size(), 1u);
        EXPECT_EQ(folder.Read("preferences.txt.damaged"), c.text);
        EXPECT_EQ(Preferences::GetInt("level"), c.level);
        // The text that is cut short ends without a line break, so its 4 could be the start of 42
        // and is not taken.
        EXPECT_FALSE(Preferences::Has("age"));
        // The damage is reported once: the second opening finds what could be saved and logs
        // nothing.
        Preferences::Open(folder.Path());
        EXPECT_EQ(Preferences::GetInt("level"), c.level);
        EXPECT_EQ(log.Take().size(), 0u);
    }
}

TEST(Preferences, AFileThatCannotBeReadIsKept) {
    const TemporaryFolder folder;
    folder.Write("preferences.txt/old", "settings");  // a folder opens, but gives no bytes
    LogCapture log;
    Preferences::Open(folder.Path());
    EXPECT_EQ(log.Take().size(), 1u);
    EXPECT_EQ(folder.Read("preferences.txt.damaged/old"), "settings");
}

}  // namespace
}  // namespace engine
