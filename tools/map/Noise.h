#pragma once

#include <cstdint>
#include <glm/common.hpp>
#include <glm/vec2.hpp>

namespace mapsource {

/// Returns a number in [0, 1) that depends on the arguments alone, on every machine.
inline float Random(int x, int y, std::uint32_t seed) {
    std::uint32_t bits = static_cast<std::uint32_t>(x) * 0x9E3779B1u ^
                         static_cast<std::uint32_t>(y) * 0x85EBCA77u ^ seed * 0xC2B2AE3Du;
    bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
    bits = (bits ^ bits >> 12) * 0x297A2D39u;
    return static_cast<float>((bits ^ bits >> 15) >> 8) / (1 << 24);
}

/// Smooth value noise from -1 to 1, with features about one unit apart.
inline float Noise(glm::vec2 at, std::uint32_t seed) {
    const glm::ivec2 cell(glm::floor(at));
    const glm::vec2 t = glm::smoothstep(0.0f, 1.0f, at - glm::vec2(cell));
    const auto row = [&](int y) {
        return glm::mix(Random(cell.x, y, seed), Random(cell.x + 1, y, seed), t.x);
    };
    return 2 * glm::mix(row(cell.y), row(cell.y + 1), t.y) - 1;
}

/// Two octaves, the second one turned so that no grid shows.
inline float FractalNoise(glm::vec2 at, std::uint32_t seed) {
    const glm::vec2 turned(1.7f * at.x + 1.3f * at.y, 1.7f * at.y - 1.3f * at.x);
    return 0.7f * Noise(at, seed) + 0.4f * Noise(turned, seed + 1);
}

}  // namespace mapsource
