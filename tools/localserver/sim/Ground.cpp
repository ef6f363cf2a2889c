#include "localserver/sim/Ground.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <queue>
#include <utility>
#include <vector>

#include "map/MapSource.h"

namespace game::server {

namespace {

// A way round an obstacle leads over points of a grid.
constexpr int kGridStep = 2;  // cells
constexpr int kGridSize = 61;

}  // namespace

Ground::Ground(std::string sourceFile) : sourceFile_(std::move(sourceFile)) {}

Ground::~Ground() = default;

const mapsource::MapSource& Ground::Source() const {
    if (!source_) {
        source_ = std::make_unique<mapsource::MapSource>(mapsource::MapSource::Load(sourceFile_));
    }
    return *source_;
}

bool Ground::IsWalkable(Cell cell) const {
    const mapsource::MapSource& map = Source();
    return cell.x >= 0 && cell.y >= 0 && cell.x < static_cast<float>(map.Width()) &&
           cell.y < static_cast<float>(map.Height()) && map.IsWalkable(cell.X(), cell.Y());
}

bool Ground::IsNearlyWalkable(Cell cell) const {
    for (const float x : {0.0f, -1.0f, 1.0f}) {
        for (const float y : {0.0f, -1.0f, 1.0f}) {
            if (IsWalkable(cell + Cell{x, y})) return true;
        }
    }
    return false;
}

bool Ground::IsFree(Cell from, Cell to) const {
    while (from != to) {
        from = Towards(from, to, 0.5f);
        if (!IsWalkable(from)) return false;
    }
    return true;
}

std::vector<Cell> Ground::WayRound(Cell from, Cell to) const {
    const auto cellOf = [&](int point) {
        const auto along = [](float middle, int number) {
            return static_cast<float>(
                (static_cast<int>(middle) / kGridStep + number - kGridSize / 2) * kGridStep);
        };
        return Cell{along(from.x, point % kGridSize), along(from.y, point / kGridSize)};
    };
    constexpr int kPoints = kGridSize * kGridSize;
    std::vector<float> lengths(kPoints, std::numeric_limits<float>::max());
    std::vector<int> before(kPoints, -1);
    using Entry = std::pair<float, int>;  // the least length of a way over the point
    std::priority_queue<Entry, std::vector<Entry>, std::greater<>> open;
    const auto visit = [&](int point, Cell start, float length, int last) {
        const Cell cell = cellOf(point);
        length += Distance(start, cell);
        if (length >= lengths[point] || !IsFree(start, cell)) return;
        lengths[point] = length;
        before[point] = last;
        open.emplace(length + Distance(cell, to), point);
    };

    constexpr int kMiddle = kPoints / 2;
    for (const int point : {0, 1, kGridSize, kGridSize + 1}) visit(kMiddle + point, from, 0, -1);
    int nearest = -1;
    float rest = Distance(from, to) - kGridStep;
    for (bool hasArrived = false; !open.empty() && !hasArrived;) {
        const int point = open.top().second;
        open.pop();
        const Cell cell = cellOf(point);
        const float distance = Distance(cell, to);
        hasArrived = distance <= 2 * kGridStep && IsFree(cell, to);
        if (hasArrived || distance < rest) {
            nearest = point;
            rest = distance;
        }
        const int x = point % kGridSize, y = point / kGridSize;
        if (x == 0 || y == 0 || x == kGridSize - 1 || y == kGridSize - 1) continue;
        for (const int row : {-kGridSize, 0, kGridSize}) {
            for (const int column : {-1, 0, 1}) {
                visit(point + row + column, cell, lengths[point], point);
            }
        }
    }
    std::vector<Cell> points;
    for (int point = nearest; point >= 0; point = before[point]) points.push_back(cellOf(point));
    if (!points.empty() && IsFree(points.front(), to)) points.front() = to;

    std::vector<Cell> corners;
    while (!points.empty()) {
        const Cell last = corners.empty() ? from : corners.back();
        const auto corner = std::ranges::find_if(
            points, [&](Cell point) { return point == points.back() || IsFree(last, point); });
        corners.push_back(*corner);
        points.erase(corner, points.end());
    }
    return corners;
}

Cell Ground::Size() const {
    return {static_cast<float>(Source().Width()), static_cast<float>(Source().Height())};
}

int Ground::Land() const { return Source().Scene(); }

float Ground::HeightAt(Cell cell) const { return Source().HeightAt(cell.X(), cell.Y()); }

}  // namespace game::server
