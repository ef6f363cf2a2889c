#pragma once

#include <cstdint>

namespace game {

/// A node of the path grid's search.
struct HValue {
    /// Back to a node that no search has touched.
    void Reset() { *this = {-1, 10000000, 10000000, 0, 0, -1, -1}; }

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
