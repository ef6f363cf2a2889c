/*
 * Converts between a count of ticks and calendar parts, text, Unix seconds and the engine's clock.
 * Computed tick counts go through the private constructor, which clamps them to the years 1 to
 * 9999, so the getters can rely on a valid range. No part is stored: each getter works it out from
 * the ticks again. Text splits its pattern into runs of equal letters and has WritePart turn each
 * run into a number or a name.
 */
#include "core/time/DateTime.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <ctime>
#include <iterator>

#include "engine/base/Time.h"

namespace game {

namespace {

using TickCount = std::chrono::duration<std::int64_t, std::ratio<1, DateTime::kTicksPerSecond>>;

constexpr std::chrono::local_days kFirstDay{std::chrono::year(1) / std::chrono::January / 1};
// Day 0 of std::chrono, 1970-01-01. It lies 719162 days after `kFirstDay`, and that difference
// shifts Unix times to the year 1.
constexpr std::chrono::local_days kUnixDay{};

// The tick just before the year 10000: 9999-12-31 23:59:59.9999999.
constexpr std::int64_t kLastTick =
    TickCount(std::chrono::local_days(std::chrono::year(10000) / std::chrono::January / 1) -
              kFirstDay)
        .count() -
    1;
// More seconds than the calendar has, and still safe to count in ticks.
constexpr std::int64_t kLongest = 400'000'000'000;

constexpr std::array<std::string_view, 12> kMonths = {
    "January", "February", "March",     "April",   "May",      "June",
    "July",    "August",   "September", "October", "November", "December"};
// Starts with Sunday to match the numbers of DayOfWeek.
constexpr std::array<std::string_view, 7> kDays = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                   "Thursday", "Friday", "Saturday"};

std::chrono::local_days DayOf(std::int64_t ticks) {
    return kFirstDay + std::chrono::floor<std::chrono::days>(TickCount(ticks));
}

std::chrono::year_month_day CalendarOf(std::int64_t ticks) {
    return std::chrono::year_month_day(DayOf(ticks));
}

// A part of the time of day.
template <class Unit, class Whole>
int ClockPart(std::int64_t ticks) {
    // Counts whole units since the year 1 and keeps the remainder within the larger unit. For the
    // minute at 12:30 on the first day: 750 minutes, and 750 % 60 is 30.
    return static_cast<int>(std::chrono::floor<Unit>(TickCount(ticks)) / Unit(1) %
                            (Whole(1) / Unit(1)));
}

// The standard patterns, each with its one-letter name.
std::string_view UsualPattern(char letter) {
    // An empty result means that the letter names no usual pattern; Text then reads it as an
    // ordinary pattern letter, so "H" gives the hour alone.
    switch (letter) {
        case 'd':
            return "MM/dd/yyyy";
        case 'D':
            return "dddd, dd MMMM yyyy";
        case 'f':
            return "dddd, dd MMMM yyyy HH:mm";
        case 'F':
            return "dddd, dd MMMM yyyy HH:mm:ss";
        case 'g':
            return "MM/dd/yyyy HH:mm";
        case 'G':
            return "MM/dd/yyyy HH:mm:ss";
        case 'm':
        case 'M':
            return "MMMM dd";
        case 's':
            return "yyyy-MM-ddTHH:mm:ss";
        case 't':
            return "HH:mm";
        case 'T':
            return "HH:mm:ss";
        case 'u':
            return "yyyy-MM-dd HH:mm:ssZ";
        case 'y':
        case 'Y':
            return "yyyy MMMM";
        default:
            return {};
    }
}

// Writes a run of one pattern letter. False when the letter is none.
bool WritePart(std::string& text, char letter, std::size_t count, DateTime date) {
    const auto number = [&](int value) {
        // The length of the run is the least width, filled with zeros: 5 becomes "05" for two
        // letters. Longer numbers are not cut.
        fmt::format_to(std::back_inserter(text), "{:0{}}", value, count);
        return true;
    };
    const auto name = [&](std::string_view full) {
        // Three letters give the short name, such as "Sep"; longer runs give the full one.
        text += full.substr(0, count == 3 ? 3 : full.size());
        return true;
    };
    switch (letter) {
        case 'y':
            // One or two letters drop the century: 2005 gives "5" for "y" and "05" for "yy".
            return number(count > 2 ? date.Year() : date.Year() % 100);
        case 'M':
            return count > 2 ? name(kMonths[static_cast<std::size_t>(date.Month() - 1)])
                             : number(date.Month());
        case 'd':
            return count > 2 ? name(kDays[static_cast<std::size_t>(date.DayOfWeek())])
                             : number(date.Day());
        case 'H':
            return number(date.Hour());
        case 'h':
            // Maps 0 to 12, 12 to 12 and 13 to 1, since a 12-hour clock has no hour 0.
            return number((date.Hour() + 11) % 12 + 1);
        case 'm':
            return number(date.Minute());
        case 's':
            return number(date.Second());
        case 'f':  // so many digits of the second's fraction
            // Pads to all seven digits before cutting, so that leading zeros count: 1,200,000
            // ticks are "1200000", and "ff" gives "12". Digits are cut off, not rounded, and a run
            // beyond seven letters adds nothing.
            text += fmt::format("{:07}", date.Ticks() % DateTime::kTicksPerSecond).substr(0, count);
            return true;
        case 't':
            text += std::string_view(date.Hour() < 12 ? "AM" : "PM").substr(0, count);
            return true;
        default:
            return false;
    }
}

}  // namespace

DateTime::DateTime(std::int64_t ticks) : ticks_(std::clamp<std::int64_t>(ticks, 0, kLastTick)) {}

DateTime DateTime::Now() {
    const engine::Time::Date now = engine::Time::Now();
    const auto sinceUnixDay = now.time_since_epoch() + engine::Time::LocalOffset(now);
    return DateTime((std::chrono::floor<TickCount>(sinceUnixDay) + (kUnixDay - kFirstDay)).count());
}

DateTime DateTime::FromUnixSeconds(std::int64_t seconds) {
    // Clamped before the conversion, because the multiplication by ten million could overflow. At
    // the bound it gives 4e18 ticks, and the shift to the year 1 adds about 6e17, still below the
    // limit of 9.2e18.
    const std::chrono::seconds known(std::clamp(seconds, -kLongest, kLongest));
    return DateTime(TickCount(known + (kUnixDay - kFirstDay)).count());
}

std::optional<DateTime> DateTime::Parse(std::string_view given) {
    std::string text(given);
    std::ranges::replace(text, '/', '-');
    std::ranges::replace(text, 'T', ' ');
    // The longest layout comes first, and a text without seconds or time falls through to the
    // shorter ones. The blank at the end of each layout matches any white space, also none.
    for (const char* layout : {"%Y-%m-%d %H:%M:%S ", "%Y-%m-%d %H:%M ", "%Y-%m-%d "}) {
        std::tm parts{};
        const char* rest = strptime(text.c_str(), layout, &parts);
        // The whole text has to be used up; "2020-09-13 12:30x" fits no layout.
        if (rest == nullptr || *rest != '\0') continue;
        const std::chrono::year_month_day day(
            std::chrono::year(parts.tm_year + 1900),
            std::chrono::month(static_cast<unsigned>(parts.tm_mon + 1)),
            std::chrono::day(static_cast<unsigned>(parts.tm_mday)));
        // strptime checks each field only by itself, so February 30 gets this far and is refused
        // here. It also lets the second 60 through, which a DateTime cannot show.
        if (!day.ok() || parts.tm_sec > 59) return std::nullopt;
        return DateTime(
            TickCount(std::chrono::local_days(day) - kFirstDay + std::chrono::hours(parts.tm_hour) +
                      std::chrono::minutes(parts.tm_min) + std::chrono::seconds(parts.tm_sec))
                .count());
    }
    return std::nullopt;
}

int DateTime::Year() const { return static_cast<int>(CalendarOf(ticks_).year()); }
int DateTime::Month() const {
    return static_cast<int>(static_cast<unsigned>(CalendarOf(ticks_).month()));
}
int DateTime::Day() const {
    return static_cast<int>(static_cast<unsigned>(CalendarOf(ticks_).day()));
}
int DateTime::Hour() const { return ClockPart<std::chrono::hours, std::chrono::days>(ticks_); }
int DateTime::Minute() const { return ClockPart<std::chrono::minutes, std::chrono::hours>(ticks_); }
int DateTime::Second() const {
    return ClockPart<std::chrono::seconds, std::chrono::minutes>(ticks_);
}
int DateTime::DayOfWeek() const {
    return static_cast<int>(std::chrono::weekday(DayOf(ticks_)).c_encoding());
}

std::string DateTime::Text(std::string_view pattern) const {
    if (pattern.empty()) pattern = "G";
    if (pattern.size() == 1 && !UsualPattern(pattern[0]).empty())
        pattern = UsualPattern(pattern[0]);
    std::string text;
    for (std::size_t i = 0; i < pattern.size();) {
        const char letter = pattern[i];
        // The end of the run: "yyyy-MM" is read as "yyyy", "-" and "MM".
        const std::size_t end = std::min(pattern.find_first_not_of(letter, i), pattern.size());
        if (WritePart(text, letter, end - i, *this)) {
            i = end;
        } else if (letter == '\'' || letter == '"') {
            // Without a closing quote the rest of the pattern is taken literally, and `i` ends up
            // past the end, which stops the loop.
            const std::size_t close = std::min(pattern.find(letter, i + 1), pattern.size());
            text += pattern.substr(i + 1, close - i - 1);
            i = close + 1;
        } else {
            // `letter` still holds the backslash after this step, so an escaped '%' is written. A
            // backslash at the very end stands for itself.
            if (letter == '\\' && i + 1 < pattern.size()) ++i;
            if (letter != '%') text += pattern[i];  // "%d" is the day alone, not the pattern "d"
            ++i;
        }
    }
    return text;
}

DateTime operator+(DateTime date, double seconds) {
    constexpr double kMax = kLongest;
    // The clamp keeps the sum in range: at most 4e18 ticks are added to a date below 3.2e18. The
    // constructor then limits the result to the calendar.
    return DateTime(date.ticks_ +
                    std::llround(std::clamp(seconds, -kMax, kMax) * DateTime::kTicksPerSecond));
}

double operator-(DateTime a, DateTime b) {
    // Subtracts as integers first; the tick count of a present-day date is too large for a double
    // to hold exactly.
    return static_cast<double>(a.ticks_ - b.ticks_) / DateTime::kTicksPerSecond;
}

}  // namespace game
