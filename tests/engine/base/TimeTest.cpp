#include <gtest/gtest.h>

#include <limits>

#include "engine/base/Lockstep.h"
#include "engine/base/Time.h"

namespace engine {
namespace {

class TimeTest : public testing::Test {
protected:
    void SetUp() override { Time::Start(1.0f / 64); }
    void TearDown() override { SetUp(); }

    /// How many fixed steps so many frames bring.
    static int Steps(int frames) {
        int steps = 0;
        while (frames-- > 0) steps += Time::NextFrame();
        return steps;
    }
};

TEST_F(TimeTest, ScaleSlowsTheGameAndNothingElse) {
    EXPECT_EQ(Steps(64), 50);
    EXPECT_EQ(Time::Game(), 1);
    Time::SetScale(0.5f);
    EXPECT_EQ(Steps(64), 25);
    EXPECT_EQ(Time::Frame(), 1.0f / 128);
    EXPECT_EQ(Time::UnscaledFrame(), 1.0f / 64);
    Time::SetScale(-1);
    EXPECT_EQ(Steps(64), 0);
    EXPECT_EQ(Time::Game(), 1.5f);
    EXPECT_EQ(Time::UnscaledGame(), 3);
    EXPECT_EQ(Time::Real(), 3);
    EXPECT_EQ(Time::FrameCount(), 192);
}

TEST_F(TimeTest, NoScaleStopsTheFrameForEver) {
    Time::SetScale(std::numeric_limits<float>::infinity());
    EXPECT_LE(Steps(1), 100);
    Time::SetScale(1);
    Time::SetScale(std::numeric_limits<float>::quiet_NaN());
    EXPECT_EQ(Steps(64), 50);
}

TEST_F(TimeTest, SettlesUntilAllSystemsAreIdle) {
    // Each bit of work of one gives the other something to do.
    struct Party : Lockstep {
        bool Settle() override {
            if (work == 0) return true;
            --work;
            if (other != nullptr) ++other->work;
            return false;
        }
        int work = 0;
        Party* other = nullptr;
    };
    Party first, second;
    second.other = &first;
    second.work = 3;
    Lockstep::SettleAll();
    EXPECT_EQ(first.work + second.work, 0);
}

}  // namespace
}  // namespace engine
