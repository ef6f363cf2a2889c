#include <gtest/gtest.h>

#include "core/time/DateTime.h"
#include "engine/base/Time.h"

namespace game {
namespace {

TEST(DateTime, ParsesTheLayoutsThatServersSend) {
    const struct {
        const char* text;
        const char* expected;  // null when it is no date
    } cases[] = {
        {"2020-09-13 12:30:05", "09/13/2020 12:30:05"},
        {"2020-9-3 2:03:05", "09/03/2020 02:03:05"},
        {" 2020/09/13 12:30 ", "09/13/2020 12:30:00"},
        {"2020-09-13T12:30:05", "09/13/2020 12:30:05"},
        {"2020-02-29", "02/29/2020 00:00:00"},
        {"2019-02-29", nullptr},
        {"2020-13-01 00:00:00", nullptr},
        {"2020-09-13 24:00:00", nullptr},
        {"2020-09-13 12:30:05 and more", nullptr},
        {"tomorrow", nullptr},
        {"", nullptr},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        const std::optional<DateTime> date = DateTime::Parse(c.text);
        ASSERT_EQ(date.has_value(), c.expected != nullptr);
        if (date) EXPECT_EQ(date->Text(), c.expected);
    }
}

TEST(DateTime, IsWrittenByPattern) {
    const DateTime date = *DateTime::Parse("2020-09-03 15:04:05") + 0.25;
    const struct {
        const char* pattern;
        const char* expected;
    } cases[] = {
        {"yyyy-MM-dd HH:mm:ss", "2020-09-03 15:04:05"},
        {"yy/M/d h:m:s tt", "20/9/3 3:4:5 PM"},
        {"ddd, d MMM yyyy", "Thu, 3 Sep 2020"},
        {"dddd MMMM", "Thursday September"},
        {"HH:mm:ss.fff", "15:04:05.250"},
        {"yyyy年MM月dd日", "2020年09月03日"},
        {"'day' d \\d \"hh\"", "day 3 d hh"},
        {"'open", "open"},
        {"d", "09/03/2020"},
        {"%d", "3"},
        {"T", "15:04:05"},
        {"", "09/03/2020 15:04:05"},
    };
    for (const auto& c : cases) EXPECT_EQ(date.Text(c.pattern), c.expected) << c.pattern;
}

TEST(DateTime, CountsAcrossDaysAndBeforeTheEpoch) {
    const DateTime epoch = DateTime::FromUnixSeconds(0);
    EXPECT_EQ(epoch.Text(), "01/01/1970 00:00:00");
    EXPECT_EQ((epoch + -5 * 3600).Text(), "12/31/1969 19:00:00");
    EXPECT_EQ(*DateTime::Parse("1970-01-02") - epoch, 86400);
    EXPECT_EQ(epoch.DayOfWeek(), 4);
    EXPECT_EQ(DateTime::Parse("2020-09-13")->DayOfWeek(), 0);
    EXPECT_EQ(DateTime().Text(), "01/01/0001 00:00:00");
    EXPECT_EQ((DateTime() + -1e300).Text(), "01/01/0001 00:00:00");
    EXPECT_EQ(DateTime::FromUnixSeconds(INT64_MAX).Text(), "12/31/9999 23:59:59");
}

TEST(DateTime, NowFollowsTheEnginesClock) {
    engine::Time::Start(0.5f);
    EXPECT_EQ(DateTime::Now().Text(), "01/01/2024 00:00:00");
    for (int i = 0; i < 3; ++i) engine::Time::NextFrame();
    EXPECT_EQ(DateTime::Now().Text("HH:mm:ss.f"), "00:00:01.5");
}

}  // namespace
}  // namespace game
