#pragma once

#include "engine/base/Math.h"

namespace game {

/// The server measures distances in cells.
inline constexpr float kUnitsPerCell = 0.25f;

/// Converts between world positions and the server's cells of the current map: four to a unit, with
/// y running against z. Fractions are kept.
class ClientAndServerCoordinateConverter {
public:
    static engine::Vector2 ClientToServer(engine::Vector3 input);
    /// The height is that of the cell; 125 where it has no ground, and then `isCollide` is false.
    static engine::Vector3 ServerToClient(engine::Vector2 input, bool& isCollide);
    static engine::Vector3 ServerToClient(engine::Vector2 input);
    /// Returns the position at the height of its cell, which is 0 without ground.
    static engine::Vector3 UpdateHeight(engine::Vector3 pos);
};

}  // namespace game
