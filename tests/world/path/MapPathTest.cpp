#include <gtest/gtest.h>

#include "tests/world/Bytes.h"
#include "world/path/MapPath.h"

namespace game {
namespace {

using engine::Vector3;

/// A path grid of one row along x.
MapPath RowOf(std::vector<std::int32_t> cells) {
    MapPath path(2, 0, 0);
    const int width = static_cast<int>(cells.size());
    path.SetGrids(std::make_shared<MarkerGrid>(width, 1, std::move(cells)));
    return path;
}

std::vector<std::int32_t> CellsOf(const MapPath& path) {
    return {path.grids().Cells().begin(), path.grids().Cells().end()};
}

TEST(MapPath, AWalkerNeedsTheBitOfItsSizeClear) {
    const MapPath path = RowOf({0, 2, 3, 0, 0});  // x from -4 to 6
    EXPECT_TRUE(path.IsValidForWalk(Vector3(-4, 9, 0), 1));
    EXPECT_TRUE(path.IsValidForWalk(Vector3(-0.01f, 0, 0), 0));
    EXPECT_FALSE(path.IsValidForWalk(Vector3(-0.01f, 0, 0), 1));
    EXPECT_FALSE(path.IsValidForWalk(Vector3(0), 0));
    EXPECT_TRUE(path.IsValidForWalk(2.9f, 0.5f, 0));
    for (const float x : {-4.01f, 6.0f, 1e30f})
        EXPECT_FALSE(path.IsValidForWalk(Vector3(x, 0, 0), 0)) << x;
}

TEST(MapPath, BlockersLeaveStaticCellsAlone) {
    MapPath path = RowOf({0, 2, 3, 0, 0});
    path.SetDynamicCollision(Vector3(-2, 0, 0), 2, false, 1);
    EXPECT_EQ(CellsOf(path), (std::vector{35, 2, 3, 35, 0}));
    path.SetDynamicCollision(Vector3(0), 1000000000, true, 1);
    EXPECT_EQ(CellsOf(path), (std::vector{0, 2, 3, 0, 0}));

    const auto footprint = path.CheckCustomGrids({{1, 0}, {2, 0}, {3, 0}, {9, 0}});
    path.SetDynamicCollision(footprint, false);
    EXPECT_EQ(CellsOf(path), (std::vector{0, 2, 3, 3, 0}));
    path.SetDynamicCollision(footprint, true);
    EXPECT_EQ(CellsOf(path), (std::vector{0, 2, 3, 0, 0}));
}

TEST(MapPath, TheClearancePassMarksOnlyCellsThatAreNotFree) {
    MapPath path = RowOf({0, 1, 8, 10, 34});
    path.PrepareForPathSearch();
    EXPECT_EQ(CellsOf(path), (std::vector{0, 3, 10, 8, 0}));
}

TEST(MapPath, TakesTheSizeOfWhatItReads) {
    MapPath path(1, 1, 1);
    const std::string block = Bytes(2, 3, 0, 0, 0, 0, 0, 1);
    BinaryReader reader(block);
    path.Read(reader);
    EXPECT_TRUE(path.IsValidForWalk(1, 1, 0));
    EXPECT_FALSE(path.IsValidForWalk(1, 2, 0));
    EXPECT_NE(&path.getHValue(1, 2), &path.getHValue(0, 0));

    const std::string absurd = Bytes(60000, 60000, 0);
    BinaryReader damaged(absurd);
    EXPECT_THROW(path.Read(damaged), engine::DataError);
}

TEST(MapPath, NodesStayWhereTheyAreWhileThePoolGrows) {
    MapPath path(1, 120, 120);
    HValue& first = path.getHValue(0, 0);
    first.Cost = 7;
    for (int i = 1; i < 120 * 120; ++i) ASSERT_EQ(path.getHValue(i / 120, i % 120).Mark, -1);
    EXPECT_EQ(&path.getHValue(0, 0), &first);
    EXPECT_EQ(first.Cost, 7);
}

}  // namespace
}  // namespace game
