#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

namespace game::server {

/// A point of a map, or an offset, in cells. Four cells are one unit; y runs against the client's
/// z.
struct Cell {
    float x = 0;
    float y = 0;

    bool operator==(const Cell&) const = default;
    Cell operator+(Cell other) const { return {x + other.x, y + other.y}; }
    Cell operator-(Cell other) const { return {x - other.x, y - other.y}; }
    Cell operator*(float factor) const { return {x * factor, y * factor}; }
    float Length() const { return std::sqrt(x * x + y * y); }

    /// As messages carry it.
    std::int16_t X() const { return Short(x); }
    std::int16_t Y() const { return Short(y); }

private:
    static std::int16_t Short(float value) {
        return static_cast<std::int16_t>(std::clamp<float>(value, INT16_MIN, INT16_MAX));
    }
};

constexpr float kCellsPerUnit = 4;
constexpr int kDirections = 36;

inline float Distance(Cell a, Cell b) { return (a - b).Length(); }

/// The point so far from `from` on the way to `to`; `to` when that is nearer.
inline Cell Towards(Cell from, Cell to, float cells) {
    const float distance = Distance(from, to);
    return distance <= cells ? to : from + (to - from) * (cells / distance);
}

/// In steps of 10 degrees, clockwise from the direction in which y falls.
inline std::int16_t DirectionOf(Cell offset) {
    const float turns = std::atan2(offset.x, -offset.y) / (2 * std::numbers::pi_v<float>);
    return static_cast<std::int16_t>((std::lround(turns * kDirections) + kDirections) %
                                     kDirections);
}

/// The offset of length 1 in that direction.
inline Cell Heading(float direction) {
    const float angle = direction * 2 * std::numbers::pi_v<float> / kDirections;
    return {std::sin(angle), -std::cos(angle)};
}

struct Place {
    std::int16_t scene = 0;
    Cell cell;
    std::int16_t direction = 0;
};

}  // namespace game::server
