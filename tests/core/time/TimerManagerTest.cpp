#include <gtest/gtest.h>

#include "core/time/TimerManager.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace game {
namespace {

class ServerClock : public testing::Test {
protected:
    ServerClock() {
        engine::Time::Start(0.5f);
        clock_.SetUnifyTimeZone(8);
        clock_.RefUnifyTime(0);
        clock_.SetAmsTime(0);
    }
    static void Pass(float seconds) {
        for (; seconds > 0; seconds -= 0.5f) engine::Time::NextFrame();
    }

    TimerManager& clock_ = TimerManager::Instance();
};

TEST_F(ServerClock, GoesOnFromWhatTheServerSent) {
    Pass(12.5f);
    EXPECT_EQ(clock_.Timestam(), 12);
    clock_.RefUnifyTime(1600000000);
    Pass(0.5f);
    EXPECT_EQ(clock_.Timestam(), 1600000000);
    Pass(1);
    EXPECT_EQ(clock_.Timestam(), 1600000001);
    EXPECT_EQ(clock_.GetUnifTime().Text("yyyy-MM-dd HH:mm:ss.f"), "2020-09-13 20:26:41.5");

    clock_.SetAmsTime(1000);
    Pass(2.5f);
    EXPECT_EQ(clock_.AmsTime(), 1002);
}

TEST_F(ServerClock, ShowsUnixTimesInTheServersZone) {
    const struct {
        int zone;
        std::uint32_t time;
        const char* expected;
    } cases[] = {
        {8, 0, "1970-01-01 08:00:00"},
        {-5, 0, "1969-12-31 19:00:00"},
        {-5, 1600000000, "2020-09-13 07:26:40"},
        {8, 4294967295, "2106-02-07 14:28:15"},
    };
    for (const auto& c : cases) {
        clock_.SetUnifyTimeZone(static_cast<std::uint32_t>(c.zone));
        EXPECT_EQ(clock_.UTCToLocalTimeStamp(c.time, "yyyy-MM-dd HH:mm:ss"), c.expected);
        EXPECT_EQ(clock_.DIFF_TIME_TO_LOCAL_TIME(), static_cast<std::uint32_t>(c.zone * 3600));
    }
}

TEST_F(ServerClock, TurnsDateTextsIntoUnixTimes) {
    const struct {
        const char* text;
        std::uint32_t expected;
        std::size_t reports;
    } cases[] = {
        {"1970-01-01 00:00:00", 0, 0},          {"1970-01-02 00:00:00", 86400, 0},
        {"2106-02-07 06:28:15", 4294967295, 0}, {"2106-02-07 06:28:16", 0, 1},
        {"1969-12-31 23:59:59", 0, 1},          {"soon", 0, 1},
    };
    engine::LogCapture log;
    for (const auto& c : cases) {
        EXPECT_EQ(clock_.DateTimeToStamp(c.text), c.expected) << c.text;
        EXPECT_EQ(log.Take().size(), c.reports) << c.text;
    }
}

}  // namespace
}  // namespace game
