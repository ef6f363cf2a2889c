#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "core/jobs/ThreadCheckInfiniteLoopEvent.h"
#include "engine/system/Device.h"

namespace game {
namespace {

using Watch = ThreadCheckInfiniteLoopEventHelper;

TEST(InfiniteLoopWatch, ReportsTheSectionsThatAreNeverLeft) {
    const std::filesystem::path folder =
        engine::Device::PersistentPath() + "/quennadrel/CheckInfiniteLoop";
    Watch::OpenCheck();
    Watch::EnterCheck(2);
    EXPECT_EQ(Watch::Entered(), "");
    EXPECT_FALSE(std::filesystem::exists(folder)) << "it is off until a developer wants it";

    Watch::isOpenCheck = true;
    Watch::EnterCheck(3);
    Watch::OpenCheck();
    engine::Lockstep::SettleAll();
    EXPECT_TRUE(std::filesystem::exists(folder / "0.txt")) << "the watch is on";
    Watch::EnterCheck(1);
    Watch::EnterCheck(2);
    Watch::EnterCheck(7);
    Watch::EnterCheckStr(1, "abc");
    Watch::ExitCheck(1);
    ThreadCheckInfiniteLoopEvent job;
    job.Begin();
    for (int pass = 0; pass < 10000; ++pass) job.OnUpdate();
    std::ifstream file(folder / "0.txt");
    std::string line;
    std::getline(file, line);
    EXPECT_TRUE(line.starts_with("2,[1.abc],\t")) << line;

    Watch::ExitCheck(2);
    Watch::ExitCheckStr(1);
    EXPECT_EQ(Watch::Entered(), "");
    Watch::Instance().Remove();
    Watch::isOpenCheck = false;
    std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace game
