#pragma once

#include <random>

#include "localserver/sim/Cell.h"

namespace game::server {

/// Chance that is the same in every run.
class Dice {
public:
    float Between(float low, float high) {
        return low + (high - low) * static_cast<float>(generator_() >> 8) / (1 << 24);
    }
    bool Chance(int percent) { return Between(0, 100) < static_cast<float>(percent); }
    /// From 0 to `count` - 1.
    int Below(std::size_t count) { return static_cast<int>(generator_() % count); }
    /// A point within the circle.
    Cell Around(Cell centre, float radius) {
        const Cell heading = Heading(Between(0, kDirections));
        return centre + heading * (radius * std::sqrt(Between(0, 1)));
    }

private:
    std::mt19937 generator_{20240101};
};

}  // namespace game::server
