/*
 * Checks that an error repeated every frame is printed sparingly, until it is forgotten, pauses or
 * PrintsEachError is in force.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "tests/engine/Frame.h"

namespace engine {
namespace {

TEST(Log, AnErrorOfEveryFrameLeavesRoomForTheOthers) {
    Time::Start(1.0f / 60);
    testing::internal::CaptureStderr();
    const auto fail = [](int frames) {
        for (int i = 0; i < frames; ++i) {
            RunFrames();
            Log::Error(i % 2 == 0 ? "here" : "there");
        }
    };
    // Each text comes 20 times but is printed twice, the second time with its count of 10.
    fail(40);
    Log::ForgetErrors();
    fail(2);
    // Sixty frames of 1/60 s make one quiet second, after which "here" is printed as new.
    RunFrames(60);
    fail(1);
    {
        const PrintsEachError prints;
        fail(1);
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "error: here\nerror: there\nerror (10 times): here\nerror (10 times): there\n"
              "error: here\nerror: there\nerror: here\nerror: here\n");
}

}  // namespace
}  // namespace engine
