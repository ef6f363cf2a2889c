// The search grows from the start and from the end at once, until the two sides touch.
#include "world/path/MapPath.h"

#include <algorithm>
#include <cmath>
#include <exception>
#include <limits>
#include <numbers>
#include <stdexcept>
#include <utility>

#include "core/util/Debuger.h"

namespace game {

using engine::Vector3;

namespace {

// The sides index ends_ and heaps_, and 1 - side is the opposite one.
constexpr int kStart = 0;
constexpr int kEnd = 1;
constexpr std::array<MapPath::Cell, 8> kDirections{
    {{1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}, {1, -1}}};

constexpr int kStepsPerUpdate = 8000;
constexpr int kStepsAtOnce = 2000000;
constexpr int kPushesBeforeGivingUp = 4096;

// The start side marks its nodes 1 and 2, the end side 11 and 12, so dividing a mark by 10 gives
// the side that reached the node.
constexpr int kMarksPerSide = 10;
constexpr std::int16_t OpenMark(int side) {
    return static_cast<std::int16_t>(kMarksPerSide * side + 1);
}
constexpr std::int16_t ClosedMark(int side) {
    return static_cast<std::int16_t>(OpenMark(side) + 1);
}

}  // namespace

int MapPath::Sign(double value) {
    if (std::abs(value) < 0.001f) return 0;
    return value > 0 ? 1 : -1;
}

float MapPath::Distance(float x, float y, float tx, float ty) { return std::hypot(tx - x, ty - y); }

// The length of the shortest way over free cells with straight and diagonal steps: from (0, 0) to
// (5, 3) it is 3 * 1.414 + 2 = 6.242.
float MapPath::HeapHFunction(float nx, float ny, float gx, float gy) {
    const float a = std::abs(nx - gx);
    const float b = std::abs(ny - gy);
    const float diagonal = std::min(a, b);
    return diagonal * 1.414f + (a + b - 2 * diagonal);
}

// Starts a search and spends up to maxComputeCount steps on it at once. If that does not finish
// it, pathFindEnd stays false and Update carries on. A request still running is replaced, and its
// callback is dropped without a call.
void MapPath::RequestPaths(Vector3 start, Vector3 end, int collisionSize, PathFindEndBack callback,
                           int maxComputeCount) {
    request_ = {start, end, collisionSize, std::move(callback)};
    pathFindEnd = false;
    paths.clear();
    pathHValues.clear();
    for (MapHeap& heap : heaps_) heap.Reset();
    try {
        ends_ = {CellAt(start), CellAt(end)};
        // Within one cell there is nothing to search: the path is the end point alone.
        if (ends_[kStart] == ends_[kEnd]) {
            paths = {end};
            Report();
            return;
        }
        // HValue stores its cell in 16 bits, so larger indices would not fit.
        if (std::max(width(), height()) > std::numeric_limits<std::int16_t>::max()) {
            throw std::length_error("the grid is too large for a search");
        }
        ResetNodes();
        Seed(kStart);
        Seed(kEnd);
        // This is null when the start has no seed. Then only the end side grows, and the loop does
        // not call IsHopeless, which reads it.
        nearestTarget_ = heaps_[kStart].Peek();
        RequestPathsImmed(start, end, collisionSize, maxComputeCount);
    } catch (const std::exception& failure) {
        Fail(failure);
    }
}

// Searches within the call. The result is empty when the search fails, finds no way or uses up its
// steps.
void MapPath::RequestPaths(Vector3 start, Vector3 end, int collisionSize,
                           std::vector<Vector3>& result) {
    RequestPaths(start, end, collisionSize, nullptr, kStepsAtOnce);
    OptimizePath();
    result = paths;
}

// Resumes from the heaps, marks and nearestTarget_ that the previous call left behind.
void MapPath::Update() {
    if (pathFindEnd) return;
    try {
        RequestPathsImmed(request_.start, request_.end, request_.collisionSize, kStepsPerUpdate);
    } catch (const std::exception& failure) {
        Fail(failure);
    }
}

// Ends the search without an answer; paths keeps what it had.
void MapPath::Clear() {
    pathFindEnd = true;
    request_.callback = nullptr;
    for (MapHeap& heap : heaps_) heap.Reset();
}

// Logs instead of calling back. Report runs inside the callers' try blocks, so an exception from
// the callback ends up here too.
void MapPath::Fail(const std::exception& failure) {
    Clear();
    paths.clear();
    const auto text = [](Vector3 at) {
        return fmt::format("({:.1f}, {:.1f}, {:.1f})", at.x, at.y, at.z);
    };
    Debuger::LogErrorFormat("寻路失败: 起始点 {} 目标点 : {} 错误消息 : {}", text(request_.start),
                            text(request_.end), failure.what());
}

// Opens the cell of one end and those neighbours that a straight walk from its corner reaches. An
// end outside the grid opens nothing and leaves its heap empty.
void MapPath::Seed(int side) {
    const Cell own = ends_[side];
    if (!grids().Contains(own.x, own.z)) return;
    const auto isFree = [&](int i, int j) {
        return IsValidForWalk(own.x + i, own.z + j, request_.collisionSize);
    };
    const Vector3 corner = CornerOf(own.x, own.z);
    for (int i = -1; i <= 1; ++i) {
        for (int j = -1; j <= 1; ++j) {
            // A walk from corner to corner alone could slip between two blocked cells.
            if ((i != 0 || j != 0) && !(isFree(i, j) && (isFree(i, 0) || isFree(0, j)))) continue;
            const Vector3 other = CornerOf(own.x + i, own.z + j);
            const float distance = Distance(corner.x, corner.z, other.x, other.z);
            const float walked = TryWalkDistance(corner, other, request_.collisionSize);
            // A blocked walk comes back shorter than the distance. The end's own cell passes even
            // if it is blocked, since both values are 0.
            if (std::abs(walked - distance) >= 0.01f) continue;
            HValue& node = getHValue(own.x + i, own.z + j);
            // Every key from Reach is at least 1, so the key 0 has the seeds examined before all
            // other nodes.
            node.Set(own.x + i, own.z + j, distance, /*key=*/0);
            node.Mark = OpenMark(side);
            // No predecessor: this is where Finish stops following the chain.
            node.PreX = node.PreY = -1;
            heaps_[side].Push(node);
        }
    }
}

void MapPath::RequestPathsImmed(Vector3 start, Vector3 end, int collisionSize,
                                int maxComputeCount) {
    int steps = 0;
    // A step is a neighbour that can be entered, not a node taken from a heap, so the last node
    // may exceed the budget by up to 8 steps.
    while (!pathFindEnd && steps <= maxComputeCount) {
        const int fromStart = heaps_[kStart].Count();
        const int fromEnd = heaps_[kEnd].Count();
        if (fromStart == 0 && fromEnd == 0) return;  // there is no way, and no answer
        // The side with fewer open nodes grows.
        const int side = fromEnd > 0 && (fromStart == 0 || fromStart >= fromEnd) ? kEnd : kStart;
        HValue& current = *heaps_[side].Pop();
        current.Mark = ClosedMark(side);

        for (const Cell direction : kDirections) {
            if (!CanStep(current, direction, collisionSize)) continue;
            ++steps;
            HValue& next = Reach(current, direction, side);
            // Only the start side can give up. The path then leads to the nearest node found
            // instead of the end.
            if (side == kStart && IsHopeless(current, next)) {
                Finish(*nearestTarget_, nullptr, start,
                       CornerOf(nearestTarget_->X, nearestTarget_->Y), collisionSize);
                return;
            }
            // Reach leaves nodes of the opposite side as they are, so a foreign mark means that
            // the two searches touch. Finish wants the start side's node first, whichever side was
            // growing.
            if (next.Mark / kMarksPerSide != side) {
                Finish(side == kStart ? current : next, side == kStart ? &next : &current, start,
                       end, collisionSize);
                return;
            }
        }
    }
}

// A diagonal step needs both cells beside it and the cell it leaves to be free, so that it cuts no
// corner. A straight step tests only its target, which lets a search leave a blocked seed.
bool MapPath::CanStep(const HValue& from, Cell direction, int collisionSize) const {
    const auto isFree = [&](int dx, int dz) {
        return IsValidForWalk(from.X + dx, from.Y + dz, collisionSize);
    };
    if (!isFree(direction.x, direction.z)) return false;
    return direction.x == 0 || direction.z == 0 ||
           (isFree(0, 0) && isFree(0, direction.z) && isFree(direction.x, 0));
}

// Opens an untouched node, or improves an open one of the same side if the new way is shorter by
// more than 0.1. Closed nodes and those of the opposite side come back unchanged, with their
// predecessor.
HValue& MapPath::Reach(const HValue& from, Cell direction, int side) {
    const int x = from.X + direction.x;
    const int z = from.Y + direction.z;
    const float step = direction.x != 0 && direction.z != 0 ? std::numbers::sqrt2_v<float> : 1;
    const float cost = from.Cost + step;
    HValue& node = getHValue(x, z);
    if (node.Mark == -1) {
        const engine::Vector2 goal(ends_[1 - side].x, ends_[1 - side].z);
        node.Set(
            x, z, cost,
            cost + HeapHFunction(static_cast<float>(x), static_cast<float>(z), goal.x, goal.y));
        node.Mark = OpenMark(side);
        heaps_[side].Push(node);
    } else if (node.Mark == OpenMark(side) && cost + 0.1f < node.Cost) {
        node.Set(x, z, cost, cost + step);
        heaps_[side].Upper(heaps_[side].Find(node));
    } else {
        return node;
    }
    node.PreX = from.X;
    node.PreY = from.Y;
    return node;
}

// Besides answering, this keeps nearestTarget_ up to date, so it has to run for every step of the
// start side. It gives up only when the end side has run dry and enough nodes were pushed. With
// best 10 and a nearest cost of 50, left plus from.Cost must then exceed 130.
bool MapPath::IsHopeless(const HValue& from, HValue& reached) {
    const engine::Vector2 goal(ends_[kEnd].x, ends_[kEnd].z);
    const float best = Distance(nearestTarget_->X, nearestTarget_->Y, goal.x, goal.y);
    const float left = Distance(reached.X, reached.Y, goal.x, goal.y);
    if (left < best) nearestTarget_ = &reached;
    return heaps_[kEnd].IsEmpty() && heaps_[kStart].PushCount > kPushesBeforeGivingUp &&
           left + from.Cost > 8 * best + nearestTarget_->Cost;
}

void MapPath::Finish(const HValue& ofStart, const HValue* ofEnd, Vector3 start, Vector3 end,
                     int collisionSize) {
    const auto appendChain = [&](const HValue* node) {
        for (; node != nullptr;
             node = node->PreX != -1 ? &getHValue(node->PreX, node->PreY) : nullptr) {
            pathHValues.push_back(*node);
        }
    };
    // Chains run from the meeting point back to a seed. The start's chain c, b, a is therefore
    // reversed to a, b, c, while the end's chain d, e already has the right order.
    pathHValues.clear();
    appendChain(&ofStart);
    std::ranges::reverse(pathHValues);
    appendChain(ofEnd);
    paths = BuildPath(pathHValues, start, end, collisionSize);
    OptimizePath();
    Report();
}

void MapPath::Report() {
    // The flag is set and the callback taken out before the call. A request made inside the
    // callback resets both, and changing them afterwards would stop that new search.
    pathFindEnd = true;
    // A copy: the callback may ask for the next path.
    std::exchange(request_.callback, nullptr)(std::vector(paths));
}

}  // namespace game
