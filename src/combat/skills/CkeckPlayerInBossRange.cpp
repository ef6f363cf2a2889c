/*
 * Tests whether a point lies in a polygon or a square given as a flat list of values, and stores
 * the boss camera's numbers. The member tests supply the local player's position and leave the
 * geometry to the static ones. Texts are parsed during the test, so a bad one throws only when it
 * is reached.
 */
#include "combat/skills/CkeckPlayerInBossRange.h"

#include <algorithm>
#include <cmath>

#include "control/player/PlayerDeriveFacade.h"

namespace game {

namespace {

/// Throws `BadValue` for what is not a number.
float NumberOf(const engine::Value& value) {
    if (const auto number = engine::ParseFloat(value.Text())) return *number;
    throw engine::BadValue("the area's definition contains something that is not a number");
}

// Slot 0 is the tag, so corner 1 sits in slots 3 and 4.
engine::Vector2 PointAt(const CkeckPlayerInBossRange::Area& area, std::size_t index) {
    return {NumberOf(area[2 * index + 1]), NumberOf(area[2 * index + 2])};
}

}  // namespace

void CkeckPlayerInBossRange::SetAreaValue(float fCameraX, float fCameraY, float fCameraD,
                                          float fCameraH) {
    vBossCameraRot = {fCameraX, fCameraY, 0};
    fBossCameraD = fCameraD;
    fBossCameraH = fCameraH;
}

bool CkeckPlayerInBossRange::IsPointInPolygon(const Area& polygon) const {
    return PolygonContains(polygon, PlayerDeriveFacade::GetOldPosition());
}

bool CkeckPlayerInBossRange::IsPointInCircular(const Area& Circular) const {
    return SquareContains(Circular, PlayerDeriveFacade::GetOldPosition());
}

bool CkeckPlayerInBossRange::PolygonContains(const Area& polygon, engine::Vector2 point) {
    if (polygon.size() < 3) return false;
    // Even-odd rule, with a ray towards +x.
    const std::size_t corners = (polygon.size() - 1) / 2;
    bool isInside = false;
    for (std::size_t i = 0; i < corners; ++i) {
        const engine::Vector2 from = PointAt(polygon, i);
        const engine::Vector2 to = PointAt(polygon, (i + 1) % corners);
        if (from == point) return true;
        // The lower end is excluded and the upper included, so a corner shared by two rising edges
        // counts once. Level edges are skipped too, which keeps the division below from dividing
        // by zero.
        if (point.y <= std::min(from.y, to.y) || point.y > std::max(from.y, to.y)) continue;
        const float crossing = from.x + (point.y - from.y) * (to.x - from.x) / (to.y - from.y);
        if (crossing >= point.x) isInside = !isInside;
    }
    return isInside;
}

bool CkeckPlayerInBossRange::SquareContains(const Area& square, engine::Vector2 point) {
    if (square.size() < 4) return false;
    const engine::Vector2 offset = PointAt(square, 0) - point;
    const float halfSide = NumberOf(square[3]);
    // The border is outside: with centre 10 and half side 3, 12.9 passes and 13 does not.
    return std::abs(offset.x) < halfSide && std::abs(offset.y) < halfSide;
}

}  // namespace game
