#pragma once

#include <cstdint>

namespace game {

/// Converts the server's speed attribute to world units per second: 250 is 4.75.
inline float SpeedFromAttribute(std::int64_t attribute) {
    return static_cast<float>(attribute) * 19 / 250 * 0.25f;
}

}  // namespace game
