#include <gtest/gtest.h>

#include <deque>
#include <glm/geometric.hpp>

#include "engine/base/Random.h"
#include "world/path/MapPath.h"

namespace game {
namespace {

using engine::Vector3;
using Cell = MapPath::Cell;

Vector3 Middle(const MapPath& grid, Cell cell) {
    return grid.gridSize *
           Vector3(cell.x - grid.halfWidth() + 0.5f, 0, cell.z - grid.halfHeight() + 0.5f);
}

/// By breadth first, in four directions.
bool AreConnected(MarkerGrid cells, Cell from, Cell to) {
    for (std::deque<Cell> open{from}; !open.empty(); open.pop_front()) {
        const Cell at = open.front();
        if (cells.ValueOr(at.x, at.z, 1) != 0) continue;
        if (at == to) return true;
        cells(at.x, at.z) = 1;
        open.insert(open.end(),
                    {{at.x + 1, at.z}, {at.x - 1, at.z}, {at.x, at.z + 1}, {at.x, at.z - 1}});
    }
    return false;
}

/// Whether the straight line touches more than the rim of a cell that is not free.
bool CutsBlockedCell(const MapPath& grid, Vector3 from, Vector3 to) {
    constexpr float kRim = 0.02f;  // of a cell
    for (float part = 0; part <= 1; part += 1 / 1024.0f) {
        const Vector3 at = glm::mix(from, to, part);
        const Vector3 inCell = glm::fract(at / grid.gridSize);
        if (std::min({inCell.x, inCell.z, 1 - inCell.x, 1 - inCell.z}) < kRim) continue;
        if (!grid.IsValidForWalk(at, 0)) return true;
    }
    return false;
}

TEST(GridSearch, FindsAWayExactlyWhenThereIsOne) {
    engine::Random random(5);
    int connected = 0;
    for (int round = 0; round < 1000; ++round) {
        SCOPED_TRACE(round);
        MapPath grid(round % 2 == 0 ? 1 : 0.5f, random.Range(8, 40), random.Range(8, 40));
        const float density = random.Range(0.15f, 0.5f);
        for (std::int32_t& cell : grid.grids().Cells()) cell = random.Unit() < density;
        const auto anyCell = [&] {
            return Cell{random.Range(0, grid.width()), random.Range(0, grid.height())};
        };
        const Cell from = anyCell();
        Cell to = from;
        while (std::max(std::abs(to.x - from.x), std::abs(to.z - from.z)) <= 2) to = anyCell();
        grid.grids()(from.x, from.z) = grid.grids()(to.x, to.z) = 0;

        const auto pointIn = [&](Cell cell) {
            const Vector3 aside(random.Range(-0.5f, 0.49f), 0, random.Range(-0.5f, 0.49f));
            return Middle(grid, cell) + grid.gridSize * aside;
        };
        const Vector3 start = pointIn(from);
        std::vector<Vector3> points;
        grid.RequestPaths(start, pointIn(to), 0, points);
        ASSERT_EQ(!points.empty(), AreConnected(grid.grids(), from, to));
        if (points.empty()) continue;
        ++connected;
        EXPECT_EQ(points.front(), start);
        EXPECT_LT(glm::distance(points.back(), Middle(grid, to)), 2.2f * grid.gridSize);
        Cell last = from;
        for (const HValue& node : grid.pathHValues) {
            ASSERT_EQ(grid.grids()(node.X, node.Y), 0);
            ASSERT_LE(std::max(std::abs(node.X - last.x), std::abs(node.Y - last.z)), 1);
            last = {node.X, node.Y};
        }
        for (std::size_t i = 1; i < points.size(); ++i) {
            EXPECT_FALSE(CutsBlockedCell(grid, points[i - 1], points[i])) << "leg " << i;
        }
    }
    EXPECT_GT(connected, 300);
    EXPECT_LT(connected, 800);
}

TEST(GridSearch, ALongSearchIsSpreadOverFramesAndEndsBeforeAClosedCourt) {
    MapPath grid(1, 400, 400);
    for (int i = 290; i <= 310; ++i) {
        grid.grids()(i, 290) = grid.grids()(i, 310) = grid.grids()(290, i) = grid.grids()(310, i) =
            1;
    }
    std::vector<std::vector<Vector3>> answers;
    const auto request = [&](Cell goal) {
        grid.RequestPaths(Middle(grid, {100, 300}), Middle(grid, goal), 0,
                          MapPath::PathFindEndBack::Closure(
                              [&](const auto& points) { answers.push_back(points); }),
                          /*maxComputeCount=*/100);
    };
    request({399, 0});  // replaced before it is done
    request({293, 300});
    int frames = 0;
    for (; !grid.pathFindEnd && frames < 1000; ++frames) grid.Update();
    EXPECT_GT(frames, 2);
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(grid.CellAt(answers[0].back()), (Cell{289, 300}));

    request({100, 300});
    EXPECT_EQ(answers.back(), std::vector{Middle(grid, {100, 300})}) << "the same cell, at once";
    request({-5000, 300});
    for (frames = 0; frames < 1000; ++frames) grid.Update();
    EXPECT_LE(answers.size(), 3u) << "a goal outside the grid does no harm";
}

TEST(GridSearch, AStraightWalkEndsAtTheFirstCellThatIsInTheWay) {
    MapPath grid(2, 10, 10);
    grid.grids()(7, 5) = 1;  // from (4, 0) to (6, 2)
    const struct {
        Vector3 from, to;
        float distance;
    } cases[] = {
        {{1, 0, 1}, {1, 9, 1}, 0},     {{5, 0, 1}, {9, 0, 1}, 0},
        {{-5, 0, 3}, {9, 0, 3}, 14},   {{-5, 0, 1}, {9, 0, 1}, 7},  // where the step into it begins
        {{3, 0, 1}, {5, 0, 3}, 0},                                  // past its corner
        {{1, 0, 3}, {1, 0, 1e30f}, -1}};
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        if (c.distance < 0) {
            EXPECT_THROW(grid.TryWalkDistance(c.from, c.to, 0), std::domain_error);
        } else {
            EXPECT_NEAR(grid.TryWalkDistance(c.from, c.to, 0), c.distance, 1e-4);
        }
    }
}

TEST(GridSearch, TurnsMoveAwayFromTheirCorners) {
    MapPath grid(1, 20, 20);
    grid.paths = {{-4, 0, 0}, {0, 0, 0}, {0, 0, 2}, {0, 0, 4}};
    grid.OptimizePath();
    EXPECT_LT(glm::distance(grid.paths[1], {0.914f, 0, -0.914f}), 0.001);
    EXPECT_EQ(grid.paths[2], Vector3(0, 0, 2));
}

TEST(MapHeap, SmallKeysComeFirstAndOfEqualOnesTheFarthest) {
    std::deque<HValue> nodes;
    MapHeap heap;
    for (const auto& [key, cost] :
         {std::pair{5.f, 0.f}, {1.f, 1.f}, {9.f, 0.f}, {1.05f, 3.f}, {3.f, 0.f}}) {
        nodes.emplace_back().Set(heap.Count(), 0, cost, key);
        heap.Push(nodes.back());
    }
    nodes[2].Key = 2;
    heap.Upper(heap.Find(nodes[2]));
    EXPECT_TRUE(heap.Validate() && heap.AllDiffer());
    std::string order;
    while (const HValue* node = heap.Pop()) order += std::to_string(node->X);
    EXPECT_EQ(order, "31240");
}

}  // namespace
}  // namespace game
