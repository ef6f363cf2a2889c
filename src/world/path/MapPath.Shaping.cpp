// From a chain of cells to a few straight legs.
#include "world/path/MapPath.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <optional>
#include <stdexcept>
#include <utility>

#include "world/scene/Distance.h"

namespace game {

using engine::Vector2;
using engine::Vector3;

namespace {

/// How far a ray goes from that coordinate to the next border of a cell.
float ToNextBorder(float coordinate, float direction) {
    // The ray never meets a border on this axis, so the large value lets the other axis decide.
    if (direction == 0) return 10000000;
    const float border = direction > 0 ? MapPath::Right(coordinate) : MapPath::Left(coordinate);
    // From 2.5 with direction 0.5 the border is 3 and the way 1; with -0.5 the border is 2 and the
    // way again 1.
    return (border - coordinate) / direction;
}

}  // namespace

float MapPath::Right(float c) { return std::floor(c + 1); }

// Just above a border it goes a whole cell back, 3.005 to 2.005, so that the step does not shrink
// to almost nothing.
float MapPath::Left(float c) { return c - std::floor(c) < 0.01f ? c - 1 : std::floor(c); }

// Gives each of the eight steps between neighbours its own number, from -1 for (-1, -1) to 7 for
// (1, 1).
int MapPath::GetDirection(const HValue& p, const HValue& c) {
    return 3 * (c.X - p.X) + (c.Y - p.Y) + 3;
}

Vector3 MapPath::CornerOf(int x, int z) const {
    // With a gridSize of 0.5 and a halfWidth() of 50, column 60 lies at x = 5.
    return gridSize * Vector3(x - halfWidth(), 0, z - halfHeight());
}

// Returns how far a straight walk gets, in world units: the full length if nothing blocks it, and
// 0 if it starts on a blocked cell or has no length. It moves from one cell border to the next.
float MapPath::TryWalkDistance(Vector3 start, Vector3 target, int collisionSize) const {
    // In cells from here on.
    const Vector2 half(halfWidth(), halfHeight());
    const Vector2 origin = Vector2(start.x, start.z) / gridSize + half;
    const Vector2 offset = Vector2(target.x, target.z) / gridSize + half - origin;
    const float length = glm::length(offset);
    if (!IsValidForWalk(engine::ToInt(origin.x), engine::ToInt(origin.y), 0) || length < 1e-5f) {
        return 0;
    }
    const Vector2 direction = offset / length;

    std::optional<Cell> last;
    const auto enters = [&](float distance) {
        const Vector2 point = origin + direction * distance;
        const Cell cell{engine::ToInt(std::floor(point.x)), engine::ToInt(std::floor(point.y))};
        if (!IsValidForWalk(cell.x, cell.z, collisionSize)) return false;
        // Going from (3, 3) to (4, 4) also needs (3, 4) and (4, 3) to be free. The first point has
        // no cell before it and is compared with itself.
        const Cell before = std::exchange(last, cell).value_or(cell);
        // Through a corner, the cells on both sides of it count.
        return IsValidForWalk(before.x, cell.z, collisionSize) &&
               IsValidForWalk(cell.x, before.z, collisionSize);
    };
    // The negation lets a length that is not a number into the loop, where the check below throws.
    for (float walked = 0; !(walked >= length);) {
        const Vector2 at = origin + direction * walked;
        const float step =
            std::min(ToNextBorder(at.x, direction.x), ToNextBorder(at.y, direction.y));
        if (!(step > 0) || !std::isfinite(length)) throw std::domain_error("步伐应该大于0.");
        // A step may be too small to change a long distance.
        const float next =
            std::min(std::max(walked + step, std::nextafter(walked, length)), length);
        // The middle of the step tests the cell being crossed, its end the one behind the border.
        // On a block, the last point that passed counts.
        if (!enters(std::min(walked + step / 2, length)) || !enters(next)) return walked * gridSize;
        // With less than 0.1 cell left, the target counts as reached.
        if (next > length - 0.1f) break;
        walked = next;
    }
    return length * gridSize;
}

bool MapPath::CanWalkStraight(Vector3 from, Vector3 to, int collisionSize) const {
    const float distance = std::sqrt(FlatDistanceSquared(from, to));
    return std::abs(distance - TryWalkDistance(from, to, collisionSize)) < 0.01f;
}

std::vector<Vector3> MapPath::BuildPath(std::span<const HValue> nodes, Vector3 start, Vector3 end,
                                        int collisionSize) const {
    constexpr float kSamePoint = 0.1f;
    std::vector<Vector3> turns{start};
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        // Keeps the first node, the last one and those where the direction changes: of (0, 0), (1,
        // 0), (2, 0), (3, 1) only (1, 0) is dropped.
        if (i == 0 || i + 1 == nodes.size() ||
            GetDirection(nodes[i - 1], nodes[i]) != GetDirection(nodes[i], nodes[i + 1])) {
            turns.push_back(CornerOf(nodes[i].X, nodes[i].Y));
        }
    }
    if (turns.size() >= 2 && !CanWalkStraight(start, turns[1], collisionSize)) {
        // The search has stepped from corner to corner, also past a blocked cell.
        const Cell own = CellAt(start);
        turns.insert(turns.begin() + 1, CornerOf(own.x, own.z));
    }
    // Otherwise the path ends on the corner of its last cell.
    if (glm::distance(end, turns.back()) < kSamePoint) turns.push_back(end);

    std::vector<Vector3> points{start};
    for (std::size_t i = 0; i + 1 < turns.size();) {
        // Tries the farthest turn first and falls back to the very next one without testing it, so
        // each pass advances.
        std::size_t next = turns.size() - 1;
        while (next > i + 1 && !CanWalkStraight(turns[i], turns[next], collisionSize)) --next;
        points.push_back(turns[i = next]);
    }
    return points;
}

// Shifts the inner points from back to front, each against the already shifted point behind it.
// The first and last points stay, and a path of fewer than three points is left as it is.
void MapPath::OptimizePath() {
    for (auto j = std::ssize(paths) - 2; j >= 1; --j) {
        ReCacluteTurnPoint(paths[j - 1], paths[j + 1], paths[j]);
    }
}

void MapPath::ReCacluteTurnPoint(Vector3 front, Vector3 end, Vector3& turn) const {
    const Vector3 inward =
        (engine::Normalized(front - turn) + engine::Normalized(end - turn)) / 2.0f;
    if (glm::length(inward) < 1e-5f) return;  // no turn at all
    // Pushes the turn away from the inside of the bend. At a right angle inward is about 0.707
    // long, so the point moves about 1.293 units outwards, and it stays there only if both legs
    // can still be walked.
    const Vector3 outside = turn + inward - 2.0f * engine::Normalized(inward);
    const int size = request_.collisionSize;
    if (CanWalkStraight(front, outside, size) && CanWalkStraight(outside, end, size)) {
        turn = outside;
    }
}

}  // namespace game
