/*
 * Formats a number that is already text, working on its decimal digits, so no floating-point step
 * can change what is rounded. A short form such as N1 is first turned into a pattern; then the
 * point is moved for exponent and percent, the decimals are rounded, and both sides are filled or
 * trimmed to the pattern before grouping and sign are added. Hexadecimal forms take a path of
 * their own. A number or form that does not fit comes back unchanged.
 */
#include "core/util/NumberForm.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <optional>
#include <utility>

#include "engine/base/Text.h"
#include "engine/base/Value.h"

namespace game {

namespace {

// Keeps a huge count in a form from making a huge text.
constexpr int kMostDigits = 99;
constexpr int kLargestExponent = 400;  // more than any number has

std::string Zeros(int count) {
    return std::string(static_cast<std::size_t>(std::clamp(count, 0, kMostDigits)), '0');
}

/// A letter with or without a count stands for a pattern; other forms are patterns themselves.
std::string PatternOf(std::string_view form) {
    // Needs a form that is not empty; `FormNumber` returns early for one that is.
    const std::string_view count = form.substr(1);
    const auto digits = engine::ParseInt(count);
    if (!digits && !count.empty()) return std::string(form);
    // D3 becomes 000, N1 becomes #,##0.0 and P becomes #,##0.00%. A pattern such as 00 also reads
    // as a letter with a count, and falls through to the default unchanged.
    switch (form.front()) {
        case 'D':
        case 'd':
            return Zeros(std::max(digits.value_or(1), 1));
        case 'F':
        case 'f':
            return "0." + Zeros(digits.value_or(2));
        case 'N':
        case 'n':
            return "#,##0." + Zeros(digits.value_or(2));
        case 'P':
        case 'p':
            return "#,##0." + Zeros(digits.value_or(2)) + "%";
        default:
            return std::string(form);
    }
}

std::pair<std::string, std::string> SplitAtPoint(std::string_view text) {
    // Without a point the second part is empty: 12.5 gives 12 and 5, while 12 gives 12 and
    // nothing.
    const std::size_t point = std::min(text.find('.'), text.size());
    return {std::string(text.substr(0, point)), std::string(text.substr(point)).erase(0, 1)};
}

/// To the right, or to the left for less than 0.
void MovePoint(std::string& whole, std::string& decimals, int places) {
    const auto count = static_cast<std::size_t>(std::abs(places));
    if (places < 0) {
        // The zeros make sure there are enough digits to move: 5 by two places becomes 005, then 0
        // and 05.
        whole.insert(0, count, '0');
        decimals.insert(0, whole, whole.size() - count);
        whole.resize(whole.size() - count);
    } else {
        // Missing decimals are filled with zeros first, so 1.5 by three places becomes 1500.
        decimals.resize(std::max(decimals.size(), count), '0');
        whole.append(decimals, 0, count);
        decimals.erase(0, count);
    }
}

/// Leaves at most so many decimals. Halves go up, as their decimal form shows them.
void Round(std::string& whole, std::string& decimals, std::size_t most) {
    if (decimals.size() <= most) return;
    const bool goesUp = decimals[most] >= '5';
    decimals.resize(most);
    if (!goesUp) return;
    // The 0 in front gives a carry its place, so a digit other than 9 is always found. 9.96 to one
    // decimal becomes 099, then 100, which is split into 10 and 0.
    std::string digits = "0" + whole + decimals;
    const std::size_t raised = digits.find_last_not_of('9');
    ++digits[raised];
    std::fill(digits.begin() + static_cast<std::ptrdiff_t>(raised) + 1, digits.end(), '0');
    whole = digits.substr(0, digits.size() - most);
    decimals = digits.substr(whole.size());
}

/// Error codes have 32 bits, also negative ones.
std::optional<std::string> Hexadecimal(std::string_view number, std::string_view count) {
    const auto integer = engine::ParseLong(number);
    const auto digits = count.empty() ? 1 : engine::ParseInt(count);
    if (!integer || !digits) return std::nullopt;
    const auto bits = static_cast<std::uint64_t>(*integer);
    // -1 fits into 32 bits and gives FFFFFFFF rather than sixteen digits; larger numbers keep all
    // 64 bits. 255 as X4 gives 00FF.
    return fmt::format("{:0{}X}", std::in_range<std::int32_t>(*integer) ? bits & 0xFFFFFFFF : bits,
                       std::clamp(*digits, 0, kMostDigits));
}

bool ConsistsOf(std::string_view text, std::string_view letters) {
    // Empty text is refused, so a number without a single digit comes back unchanged.
    return !text.empty() && text.find_first_not_of(letters) == text.npos;
}

}  // namespace

std::string FormNumber(std::string_view number, std::string_view form) {
    const std::string unchanged(number);
    if (form.empty()) return unchanged;
    if (form.front() == 'X') return Hexadecimal(number, form.substr(1)).value_or(unchanged);

    std::string pattern = PatternOf(form);
    const bool isPercent = pattern.ends_with('%');
    if (isPercent) pattern.pop_back();
    const bool isNegative = number.starts_with('-');
    if (isNegative) number.remove_prefix(1);
    // Very large and very small numbers come as 1.5E+20.
    const std::size_t end = std::min(number.find('E'), number.size());
    const auto exponent = end < number.size() ? engine::ParseInt(number.substr(end + 1)) : 0;
    auto [whole, decimals] = SplitAtPoint(number.substr(0, end));
    // The limit on the exponent also bounds how many zeros `MovePoint` can add.
    if (!exponent || std::clamp(*exponent, -kLargestExponent, kLargestExponent) != *exponent ||
        !ConsistsOf(whole + decimals, "0123456789") || !ConsistsOf(pattern, "0#,.")) {
        return unchanged;
    }

    // Percent means two more places to the right: 0.125 becomes 12.5.
    MovePoint(whole, decimals, *exponent + (isPercent ? 2 : 0));
    const auto [wholePattern, decimalPattern] = SplitAtPoint(pattern);
    Round(whole, decimals, decimalPattern.size());
    // Digits are always shown up to the outermost 0 of the pattern.
    const std::size_t leastDecimals = decimalPattern.rfind('0') + 1;
    // Zeros at the end go unless the pattern asks for them: 1.50 gives 1.5 with 0.0# and 1.50 with
    // 0.00. Without any 0 or other digit, the search result plus 1 wraps to 0.
    decimals.resize(std::max(leastDecimals, decimals.find_last_not_of('0') + 1), '0');
    const std::string digits = engine::Replaced(wholePattern, ",", "");
    const std::size_t leastDigits = digits.size() - std::min(digits.find('0'), digits.size());
    // Takes away all zeros of a 0 as well; the next line puts back as many as the pattern demands.
    whole.erase(0, whole.find_first_not_of('0'));
    whole.insert(0, leastDigits - std::min(leastDigits, whole.size()), '0');

    // Tested after rounding, so -0.04 with one decimal shows as 0.0 without a minus.
    const bool isZero = ConsistsOf(whole + decimals, "0");
    const bool isGrouped = digits.size() < wholePattern.size();
    // A comma anywhere in the pattern groups by threes. It works from the right, so the positions
    // still to come do not shift: 1234567 becomes 1234,567 and then 1,234,567.
    for (std::size_t at = whole.size(); isGrouped && at > 3;) whole.insert(at -= 3, ",");
    return (isNegative && !isZero ? "-" : "") + whole + (decimals.empty() ? "" : "." + decimals) +
           (isPercent ? "%" : "");
}

}  // namespace game
