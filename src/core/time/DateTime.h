#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game {

/// What some clock and calendar show, without a zone: 100 ns ticks since the first day of the
/// year 1. Texts do not depend on the machine's language.
class DateTime {
public:
    static constexpr std::int64_t kTicksPerSecond = 10'000'000;

    DateTime() = default;

    /// The machine's local date and time, from the engine's clock.
    static DateTime Now();
    /// The date that is so many seconds after 1970-01-01 00:00:00, or before it.
    static DateTime FromUnixSeconds(std::int64_t seconds);
    /// "2020-09-13 12:30:05": year, month and day, then hour and minute, and second where given.
    /// The time may be missing; `/` and `T` may stand for `-` and the blank.
    static std::optional<DateTime> Parse(std::string_view text);

    std::int64_t Ticks() const { return ticks_; }
    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const;
    int Minute() const;
    int Second() const;
    /// 0 for Sunday up to 6 for Saturday.
    int DayOfWeek() const;

    /// The general form: "09/13/2020 12:30:05".
    std::string Text() const { return Text("G"); }
    /// By a pattern such as "yyyy-MM-dd HH:mm:ss", or a single letter that names a usual one. What
    /// is no pattern letter stands for itself, as does everything in quotes or after a backslash.
    std::string Text(std::string_view pattern) const;

    friend DateTime operator+(DateTime date, double seconds);
    /// Seconds from `b` to `a`.
    friend double operator-(DateTime a, DateTime b);
    friend auto operator<=>(DateTime a, DateTime b) = default;

private:
    explicit DateTime(std::int64_t ticks);

    std::int64_t ticks_ = 0;
};

}  // namespace game
