/*
 * Formats durations and memory sizes, clamps numbers, measures angles, draws random numbers and
 * masks words. Both duration functions share one template and differ in how it paints the numbers;
 * the words between them come from the scripts' language table. The weighted choice draws through
 * `Random`, whose result depends on the clock, a count of calls and the seed set for the player.
 */
#include "core/util/MathManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <random>
#include <stdexcept>
#include <utility>

#include "core/time/DateTime.h"
#include "core/time/TimerManager.h"
#include "core/util/LocalizedText.h"
#include "core/util/NumberForm.h"
#include "engine/base/Text.h"
#include "engine/base/Value.h"

namespace game {

namespace {

// Localised words around the numbers of a duration.
constexpr int kAfterDays = 89646;
constexpr int kDaysHoursMinutes = 89820;  // a format with three places
constexpr int kAfterMinutes = 89821;
constexpr int kAfterSeconds = 89521;
constexpr int kAfterHours = 89822;
constexpr int kAfterWholeHours = 90378;

std::string Word(int id) { return LocalizedText::get(id); }

/// `Paint` gets the text of every number. Layout 4 writes its hours differently when they are
/// coloured.
template <class Paint>
std::string Duration(std::int32_t time, std::int32_t type, bool colored, const Paint& paint) {
    // 93784 gives 1 day, 2 hours, 3 minutes and 4 seconds. Division cuts towards zero, so a
    // negative time gives parts that are negative or 0.
    const std::int32_t seconds = time % 60;
    const std::int32_t minutes = time / 60 % 60;
    const std::int32_t hours = time / 3600 % 24;
    const std::int32_t days = time / 86400;

    const auto number = [&](std::int32_t value) { return paint(std::to_string(value)); };
    // The zero is added before painting, so it gets the colour too: 7 becomes 07, but -7 stays as
    // it is.
    const auto padded = [&](std::int32_t value) {
        return paint((value >= 0 && value <= 9 ? "0" : "") + std::to_string(value));
    };
    switch (type) {
        // Hours of 0 vanish even behind days: 86465 shows 1 day and then 01:05.
        case 0:
            return (days > 0 ? number(days) + Word(kAfterDays) : "") +
                   (hours > 0 ? padded(hours) + ":" : "") + padded(minutes) + ":" + padded(seconds);
        case 1:
            return LocalizedText::Fill(Word(kDaysHoursMinutes),
                                       {number(days), padded(hours), padded(minutes)});
        // Whole days are dropped: 90000 seconds, or 25 hours, show as 01:00.
        case 2:
            return padded(hours) + ":" + padded(minutes);
        // Hours and days are dropped: 3605 shows only its 05 seconds.
        case 3:
            return (minutes > 0 ? padded(minutes) + Word(kAfterMinutes) : "") + padded(seconds) +
                   Word(kAfterSeconds);
        // Without colour, 7500 gives 2 hours and 05 minutes, 7200 only the hours, and 45 gives 1
        // minute. Days are dropped.
        case 4: {
            std::string text;
            if (hours > 0) {
                text = colored ? padded(hours) + Word(kAfterHours)
                               : number(hours) + Word(kAfterWholeHours);
            }
            if (minutes > 0) return text + padded(minutes) + Word(kAfterMinutes);
            // A part of a minute counts as a whole one.
            return hours > 0 ? text : number(seconds == 0 ? 0 : 1) + Word(kAfterMinutes);
        }
        case 5:
            // Days are turned into hours below, so 90061 shows 25 hours, 01 minutes and 01
            // seconds.
            if (time < 0) return number(0) + Word(kAfterMinutes);
            return number(hours + 24 * days) + Word(kAfterHours) + padded(minutes) +
                   Word(kAfterMinutes) + padded(seconds) + Word(kAfterSeconds);
        default:
            return {};
    }
}

}  // namespace

std::string MathManager::ChangeTimeToString(std::int32_t time, std::int32_t type) {
    return Duration(time, type, false, [](std::string number) { return number; });
}

std::string MathManager::ChangeTimeToStringWithColor(std::int32_t time, std::int32_t type,
                                                     std::int32_t color) {
    return Duration(time, type, true, [&](const std::string& number) {
        return LocalizedText::addColor(number, color);
    });
}

float MathManager::RangeValue(float min, float value, float max) {
    // With the bounds 5 and 3, the inner step gives at least 5 and the outer one then 3.
    return std::min(max, std::max(min, value));
}

float MathManager::Vector2Angle(const engine::Vector3& vector) {
    // The angle between two directions has no side, so the sign of x tells right from left:
    // straight left is 90 here and becomes 270. Height is ignored.
    const float angle = engine::AngleBetween(engine::kForward, {vector.x, 0, vector.z});
    return vector.x > 0 ? angle : 360 - angle;
}

void MathManager::SetRandomSeed(engine::GivenText uid, engine::GivenText name,
                                engine::GivenText pwd) {
    // Unsigned, so that a long sum wraps around instead of overflowing.
    std::uint32_t sum = 0;
    for (const std::string_view text : {uid, name, pwd}) {
        for (const char16_t unit : engine::ToUtf16(text)) sum += unit;
    }
    nRandomSeed_ = static_cast<std::int32_t>(sum);
}

std::int32_t MathManager::Random(std::int32_t nMin, std::int32_t nMax) {
    // The first test keeps `nMax + 1` from overflowing. Bounds of 5 and 4 are let through and give
    // 5.
    if (nMax == std::numeric_limits<std::int32_t>::max() || nMin > nMax + 1) {
        throw std::invalid_argument(fmt::format("no random number from {} to {}", nMin, nMax));
    }
    // The fixed clock stands still within a frame, so calls at one date count on from it. The step
    // is large, since the seed below is the same for many neighbouring sums.
    constexpr std::int64_t kStep = 0x9E3779B9;
    static DateTime lastDate;
    static std::int64_t callsThen = 0;
    const DateTime now = DateTime::Now();
    // Stores the new date and compares the old one in a single step; a new date starts the count
    // again.
    if (std::exchange(lastDate, now) != now) callsThen = 0;
    const std::int64_t sum =
        now.Ticks() + kStep * callsThen++ + TimerManager::Instance().Timestam() + nRandomSeed_;
    std::mt19937 generator(static_cast<std::uint32_t>(sum) | static_cast<std::uint32_t>(sum >> 32));
    return std::uniform_int_distribution(nMin, std::max(nMin, nMax))(generator);
}

// For "a#30;b#70" a roll of 0 to 30 gives a, and 31 to 100 gives b. With "a#30" alone, a roll from
// 31 on gives nothing.
std::string MathManager::GetRandomProbability(engine::GivenText strContent) {
    const int roll = Random(0, 100);
    std::int64_t bound = 0;
    for (const std::string_view item : engine::Split(strContent, ';')) {
        const auto parts = engine::Split(item, '#');
        // Entries without a name or a readable weight are skipped and leave the bound alone.
        if (parts.size() < 2 || parts[0].empty()) continue;
        const auto weight = engine::ParseInt(parts[1]);
        if (!weight) continue;
        bound += *weight;
        if (bound >= roll) return std::string(parts[0]);
    }
    return {};
}

std::string MathManager::LuaGSub(engine::GivenText source, engine::GivenText find) {
    std::string text(engine::Trimmed(source));
    const std::string_view word = engine::Trimmed(find);
    // An empty word would be found everywhere without moving on, and the loop below would not end.
    if (word.empty()) throw std::invalid_argument("no word to mask");
    // One star per UTF-16 unit, not per byte. The search goes on behind the stars, so they are not
    // masked again.
    const std::string stars(engine::ToUtf16(word).size(), '*');
    for (std::size_t at = 0; (at = text.find(word, at)) != std::string::npos; at += stars.size()) {
        text.replace(at, word.size(), stars);
    }
    return text;
}

std::string MathManager::GetTotalMemoryString(std::int64_t bytes) {
    constexpr std::int64_t kMegabyte = 1 << 20;
    if (bytes <= 0) return "0K";
    if (bytes < 1024) return "1KB";
    if (bytes < kMegabyte) return fmt::format("{}KB", bytes / 1024);
    // Whole megabytes have no decimal: 1048576 gives 1M, one byte more gives 1.0M.
    if (bytes % kMegabyte == 0) return fmt::format("{}M", bytes / kMegabyte);

    return FormNumber(engine::NumberText(static_cast<double>(bytes) / kMegabyte), "N1") + "M";
}

}  // namespace game
