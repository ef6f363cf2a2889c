/*
 * Checks how texts with gaps are filled, how numbers, durations and memory sizes are shown, and
 * how angles, random numbers and masked words are worked out. The fixture puts its own functions
 * in place of the text and colour lookups, so an expected string shows which id and colour were
 * asked for. Random numbers depend on shared state: the seed, the clock and a count of calls.
 * Tests that compare two draws therefore go through RewindTo before each of them.
 */
#include <gtest/gtest.h>

#include <set>

#include "core/time/DateTime.h"
#include "core/util/LocalizedText.h"
#include "core/util/MathManager.h"
#include "engine/base/Time.h"
#include "tests/support/ScopedUpcall.h"

namespace game {
namespace {

/// Texts show their ids, and colours their numbers.
class MathManagerTest : public testing::Test {
    static std::string Text(int id) {
        // Layout 1 fills the text of this one id with days, hours and minutes, so it needs real
        // gaps.
        return id == 89820 ? "{0}d{1}h{2}m" : "<" + std::to_string(id) + ">";
    }
    static std::string Colored(const std::string& text, int color) {
        return "[" + text + "|" + std::to_string(color) + "]";
    }

    const ScopedUpcall<std::string(int)> texts_{LocalizedText::get, &Text};
    const ScopedUpcall<std::string(const std::string&, int)> colors_{LocalizedText::addColor,
                                                                     &Colored};
};

TEST(LocalizedText, FillsOnlyTheGapsOfTheTranslator) {
    // A gap without a matching value stays as written, and so does one that is malformed. A width
    // pads on the left, a negative one on the right: {1,3} turns "b" into two spaces and "b",
    // while a value that is already longer is not cut.
    const struct {
        const char* text;
        const char* filled;
    } cases[] = {
        {"{0} of {1}, {0}", "{1} of b, {1}"},  // a value is no text to fill
        {"{2} {-1} {} {x} {", "{2} {-1} {} {x} {"},
        {"{{0}}", "{{1}}"},
        {"{1:D2} {1:yyyy} {2:00} {1,x}", "b b {2:00} {1,x}"},
        {"{1,3}|{1,-3}|{1,3:0}|{0,2}", "  b|b  |  b|{1}"},
        {"", ""},
    };
    for (const auto& c : cases) EXPECT_EQ(LocalizedText::Fill(c.text, {"{1}", "b"}), c.filled);
}

TEST(LocalizedText, NumbersTakeTheFormsOfTheTranslator) {
    // Numbers arrive as text and are rounded by their decimal digits: 1.005 gives 1.01, though the
    // nearest double lies just below it and would give 1.00. Halves go up, a result of zero loses
    // its minus sign, and X shows a negative number in two's complement. A value that is no
    // number, or an exponent or a form that is out of proportion, leaves the value as it came.
    const struct {
        const char* form;
        const char* number;
        const char* shown;
    } cases[] = {
        {"D2", "5", "05"},
        {"D2", "-5", "-05"},
        {"D", "123", "123"},
        {"00", "5", "05"},
        {"00", "123", "123"},
        {"#", "0", ""},
        {"0.00", "1.005", "1.01"},
        {"F1", "99.95", "100.0"},
        {"F", "-0.001", "0.00"},
        {"0.0#", "2", "2.0"},
        {"0.0#", "2.256", "2.26"},
        {"0.#", "7.04", "7"},
        {"N0", "1234567", "1,234,567"},
        {"#,##0.0", "999.96", "1,000.0"},
        {"N1", "0.5", "0.5"},
        {"P0", "0.256", "26%"},
        {"0.0%", "1.5", "150.0%"},
        {"P1", "0.0004", "0.0%"},
        {"X", "255", "FF"},
        {"X8", "-2147024891", "80070005"},
        {"F2", "9223372036854775807", "9223372036854775807.00"},
        {"D999999999999", "5", "5"},
        {"yyyy", "5", "5"},
        {"N0", "-1.234568E+07", "-12,345,680"},
        {"F2", "1E+20", "100000000000000000000.00"},
        {"F1", "5.2E-05", "0.0"},
        {"0.####", "1.25E-02", "0.0125"},
        {"P1", "1.25E-02", "1.3%"},
        {"F2", "1E+999999999", "1E+999999999"},
        {"F2", "1.2.3", "1.2.3"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.form);
        // The angle brackets make an empty result visible, as for the form # with 0.
        EXPECT_EQ(LocalizedText::Fill(std::string("<{0:") + c.form + "}>", {c.number}),
                  std::string("<") + c.shown + ">");
    }
}

TEST_F(MathManagerTest, DurationsHaveSixLayouts) {
    constexpr int kMinute = 60;
    constexpr int kHour = 60 * kMinute;
    constexpr int kDay = 24 * kHour;
    // Layout 0 drops the hours when there are none and puts days in front when there are some.
    // Layout 4 counts whole minutes but shows at least 1 for a time other than zero: 30 s gives 1
    // and 330 s gives 05. Layout 5 does not split off days, so 90061 s starts with 25 hours. An
    // unknown layout gives an empty text. In layout 4 the plain and the coloured hours differ in
    // padding and in text id.
    const struct {
        int time;
        int type;
        const char* plain;
        const char* colored;
    } cases[] = {
        {kHour + 2 * kMinute + 5, 0, "01:02:05", "[01|7]:[02|7]:[05|7]"},
        {kMinute + 5, 0, "01:05", "[01|7]:[05|7]"},
        {40 * kDay + 12 * kMinute, 0, "40<89646>12:00", "[40|7]<89646>[12|7]:[00|7]"},
        {kDay + 2 * kHour + 10 * kMinute, 1, "1d02h10m", "[1|7]d[02|7]h[10|7]m"},
        {0, 2, "00:00", "[00|7]:[00|7]"},
        {23 * kHour + 59 * kMinute, 2, "23:59", "[23|7]:[59|7]"},
        {kMinute + 1, 3, "01<89821>01<89521>", "[01|7]<89821>[01|7]<89521>"},
        {30, 3, "30<89521>", "[30|7]<89521>"},
        {0, 4, "0<89821>", "[0|7]<89821>"},
        {30, 4, "1<89821>", "[1|7]<89821>"},
        {-30, 4, "1<89821>", "[1|7]<89821>"},
        {5 * kMinute + 30, 4, "05<89821>", "[05|7]<89821>"},
        {kHour, 4, "1<90378>", "[01|7]<89822>"},
        {kHour + 5 * kMinute, 4, "1<90378>05<89821>", "[01|7]<89822>[05|7]<89821>"},
        {kDay + kHour + kMinute + 1, 5, "25<89822>01<89821>01<89521>",
         "[25|7]<89822>[01|7]<89821>[01|7]<89521>"},
        {-1, 5, "0<89821>", "[0|7]<89821>"},
        {kHour, 6, "", ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.time << " s, layout " << c.type);
        EXPECT_EQ(MathManager::ChangeTimeToString(c.time, c.type), c.plain);
        EXPECT_EQ(MathManager::ChangeTimeToStringWithColor(c.time, c.type, 7), c.colored);
    }
}

TEST_F(MathManagerTest, AnglesAreThoseOfACompass) {
    // Angles grow from +z towards +x, and the height y is ignored. Straight ahead is 360 instead
    // of 0, and so is a direction that only points up.
    const struct {
        engine::Vector3 direction;
        float angle;
    } cases[] = {
        {{1, 5, 0}, 90},   {{1, 0, 1}, 45},  {{-1, 0, 0}, 270},
        {{0, 0, -1}, 180}, {{0, 0, 1}, 360}, {{0, 1, 0}, 360},
    };
    for (const auto& c : cases) {
        EXPECT_NEAR(MathManager::Vector2Angle(c.direction), c.angle, 1e-3f) << c.angle;
    }
    EXPECT_EQ(MathManager::RangeValue(5, 1, 3), 3);
    EXPECT_EQ(MathManager::RangeValue(1, 0, 3), 1);
}

/// Makes the next random number the first one of that frame.
void RewindTo(int frame) {
    // One frame of 1000 seconds moves the clock to a date that the short frames below do not
    // reach.
    engine::Time::Start(1000);
    engine::Time::NextFrame();
    MathManager::Random(0, 0);  // at another date, which starts the count of calls again
    // A 64th of a second is exact in binary, so adding up frames brings no rounding error and the
    // same frame has the same time again.
    engine::Time::Start(1.0f / 64);
    for (int i = 0; i < frame; ++i) engine::Time::NextFrame();
}

TEST_F(MathManagerTest, RandomNumbersDifferWithinAFrameOfTheFixedClock) {
    RewindTo(0);
    std::set<int> seen;
    // The clock stands still here, so the count of calls has to make the difference. Among a
    // million values, 1000 draws rarely collide, which leaves ample room above 900.
    for (int i = 0; i < 1000; ++i) seen.insert(MathManager::Random(0, 1'000'000));
    EXPECT_GT(seen.size(), 900u);
}

TEST_F(MathManagerTest, ReadingTheDateChangesNoRandomNumber) {
    RewindTo(3);
    const int number = MathManager::Random(0, 1'000'000);
    RewindTo(3);
    // Reading the date between the rewinding and the draw must not count as a draw.
    const DateTime date = DateTime::Now();
    EXPECT_EQ(DateTime::Now(), date);
    EXPECT_EQ(MathManager::Random(0, 1'000'000), number);
}

TEST_F(MathManagerTest, RandomNumbersReachBothBounds) {
    std::set<int> seen;
    for (int i = 0; i < 200; ++i) {
        engine::Time::NextFrame();
        seen.insert(MathManager::Random(-1, 1));
    }
    EXPECT_EQ(seen, (std::set{-1, 0, 1}));
    EXPECT_EQ(MathManager::Random(4, 4), 4);
    EXPECT_THROW(MathManager::Random(3, 1), std::invalid_argument);
    // Both bounds can come up, so this range has 2^31 values, one more than an int can hold.
    EXPECT_THROW(MathManager::Random(0, 0x7FFFFFFF), std::invalid_argument);
}

TEST_F(MathManagerTest, TheSeedCountsUtf16Units) {
    const auto draw = [](std::string_view uid, std::string_view name, std::string_view pwd) {
        MathManager::SetRandomSeed(uid, name, pwd);
        RewindTo(0);
        return MathManager::Random(0, 1'000'000);
    };
    const int number = draw("ab", "c", "");
    // The same letters in another order and spread over other fields give the same seed.
    EXPECT_EQ(draw("c", "", "ba"), number);
    EXPECT_NE(draw("ab", "d", ""), number);
    // The emoji is the pair D83D and DE00, whose sum is 1B63D; B63D plus twice 8000 gives the
    // same. Counting code points or UTF-8 bytes would break this.
    EXPECT_EQ(draw("\U0001F600", "", ""), draw("\uB63D", "\u8000\u8000", ""));
    // The seed outlives the test, so it goes back to that of empty texts.
    draw("", "", "");
}

TEST_F(MathManagerTest, NamesComeUpByTheirPercentages) {
    for (int i = 0; i < 50; ++i) {
        RewindTo(i);
        const int roll = MathManager::Random(0, 100);
        SCOPED_TRACE(roll);
        // The same frame again, so that the call below draws the number already known as roll.
        RewindTo(i);
        EXPECT_EQ(MathManager::GetRandomProbability("a#30;b#70"), roll <= 30 ? "a" : "b");
        RewindTo(i);
        // Entries without a name or a whole number are skipped, spaces around a number are allowed
        // and a third part is ignored. What remains is a with 30 and b with 20, so b reaches up to
        // 50 and higher rolls find no name.
        EXPECT_EQ(MathManager::GetRandomProbability(";x;#50;y#;z#1.5;a#30#x;b# 20 "),
                  roll <= 30   ? "a"
                  : roll <= 50 ? "b"
                               : "");
    }
    EXPECT_EQ(MathManager::GetRandomProbability(""), "");
}

TEST_F(MathManagerTest, WordsAreMasked) {
    // Text and word are trimmed first, and a hit gets one star per UTF-16 unit, hence two for an
    // emoji. A word that is blank after trimming is refused.
    EXPECT_EQ(MathManager::LuaGSub(" abcabc ", "bc"), "a**a**");
    EXPECT_EQ(MathManager::LuaGSub("\u6c49\U0001F600\u5b57", " \U0001F600 "), "\u6c49**\u5b57");
    EXPECT_EQ(MathManager::LuaGSub(" abc ", "x"), "abc");
    EXPECT_THROW(MathManager::LuaGSub("abc", " "), std::invalid_argument);
}

TEST_F(MathManagerTest, MemoryIsShownShort) {
    // Below a megabyte, sizes are cut to whole kilobytes but show at least 1KB when above zero.
    // From there on one decimal is shown, unless the size is an exact number of megabytes: 2097152
    // gives 2M, one byte more gives 2.0M.
    const struct {
        std::int64_t bytes;
        const char* text;
    } cases[] = {
        {-1, "0K"},          {0, "0K"},
        {500, "1KB"},        {2047, "1KB"},
        {1048575, "1023KB"}, {2097152, "2M"},
        {1572864, "1.5M"},   {1310720, "1.3M"},
        {2097153, "2.0M"},   {std::int64_t{1234567} * 1048576 + 524288, "1,234,567.5M"},
    };
    for (const auto& c : cases) EXPECT_EQ(MathManager::GetTotalMemoryString(c.bytes), c.text);
}

}  // namespace
}  // namespace game
