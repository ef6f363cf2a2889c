#pragma once

#include <cmath>
#include <cstdint>

namespace game {

/// A node of the path grid's search.
struct HValue {
    /// Back to a node that no search has touched.
    void Reset() { *this = {-1, 10000000, 10000000, 0, 0, -1, -1}; }
    void Set(int x, int y, float cost, float key) {
        X = static_cast<std::int16_t>(x);
        Y = static_cast<std::int16_t>(y);
        Cost = cost;
        Key = key;
    }
    /// Whether `left` is to be examined first: it has the smaller key, or about the same key and
    /// has come farther.
    static bool Compare(const HValue& left, const HValue& right) {
        constexpr float kTolerance = 0.1f;
        if (std::abs(right.Key - left.Key) >= kTolerance) return left.Key < right.Key;
        return left.Cost - right.Cost >= kTolerance;
    }

    std::int16_t Mark = 0;  // -1 untouched; else 10 * side, plus 1 while open and 2 once closed
    float Key = 0;          // the cost so far plus an estimate
    float Cost = 0;
    // Its cell, and the one that it was reached from.
    std::int16_t X = 0;
    std::int16_t Y = 0;
    std::int16_t PreX = 0;
    std::int16_t PreY = 0;
};

}  // namespace game
