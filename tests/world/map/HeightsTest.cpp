#include <gtest/gtest.h>

#include "engine/base/ByteReader.h"
#include "engine/scene/SceneObject.h"
#include "tests/world/Bytes.h"
#include "world/map/ClientAndServerCoordinateConverter.h"
#include "world/map/GameMapManager.h"
#include "world/map/GridInformation.h"
#include "world/map/jobs/ThreadLoadHeightEvent.h"

namespace game {
namespace {

using engine::Vector2;
using engine::Vector3;
using Converter = ClientAndServerCoordinateConverter;

constexpr int kRuns = 1000001;

std::string CellRun(int count, int first, int value) {
    return Bytes(static_cast<std::uint16_t>(count), first, static_cast<std::int16_t>(value));
}

/// Returns the rows of the grid, as in "0 1.5;2 0;".
std::string RowsOf(const std::string& file) {
    const auto grid = ThreadLoadHeightEvent::Load({.bytes = file}).heights;
    std::string text;
    for (int row = 0; row < grid->Height(); ++row) {
        for (int column = 0; column < grid->Width(); ++column) {
            text += fmt::format("{:.3g}{}", (*grid)(column, row),
                                column + 1 < grid->Width() ? ' ' : ';');
        }
    }
    return text;
}

TEST(HeightFile, BothFormsFillTheGrid) {
    const std::string header = Bytes(kRuns, 2, 3);
    EXPECT_EQ(RowsOf(header + CellRun(3, 2, 150)), "0 0 1.5;1.5 1.5 0;");
    EXPECT_EQ(RowsOf(header + CellRun(0, 0, 100) + CellRun(9, 4, -200)), "0 0 0;0 -2 -2;");
    EXPECT_EQ(RowsOf(header + CellRun(3, -2, 100) + CellRun(9, 2147483647, 100)), "1 0 0;0 0 0;");
    EXPECT_EQ(RowsOf(Bytes(1, 2, 1, 1, 2.5f)), "0 2.5;");
}

TEST(HeightFile, ADamagedOneIsRefusedBeforeMuchIsSpentOnIt) {
    std::string repeated = Bytes(kRuns, 2, 3);
    for (int i = 0; i < 5; ++i) repeated += CellRun(6, 0, 1);
    const std::pair<const char*, std::string> cases[] = {
        {"empty", ""},
        {"cut inside a run", Bytes(kRuns, 2, 3) + CellRun(1, 0, 1).substr(1)},
        {"no columns", Bytes(kRuns, 2, 0)},
        {"negative sizes", Bytes(kRuns, -2, -3)},
        {"a billion cells", Bytes(kRuns, 32767, 32767)},
        {"the authoring tool's plain grid", Bytes(1000000, 1, 1, 0)},
        {"runs that repeat", repeated},
        {"too few pairs", Bytes(1, 2, 2, 1, 2.5f)},
        {"a pair outside", Bytes(1, 2, 1, 2, 2.5f)},
    };
    for (const auto& [name, file] : cases) EXPECT_THROW(RowsOf(file), engine::DataError) << name;
    EXPECT_THROW(ThreadLoadHeightEvent::Load({.bytes = Bytes(kRuns, 2, 3), .logicwidth = 2}),
                 engine::DataError);
}

/// A grid of 64 by 64 cells at the height 1, whose cell (0, 0) is at (25, 100) in the world.
class HeightsTest : public testing::Test {
protected:
    HeightsTest() {
        map.mLogicSubX = map.m_iDeltaX = 100;
        map.mLogicSubY = map.m_iDeltaY = 400;
        map.heights = std::make_shared<HeightGrid>(64, 64, 1.0f);
        map.heightsEx = std::make_shared<BlockGrid>(64, 64);
    }

    float& Height(int column, int row) { return (*map.heights)(column, row); }
    float Blended(float x, float y) const {
        return map.SampleHeightInterpolation(25 + x / 4, 100 - y / 4);
    }
    long WallCells() const {
        return std::ranges::count(map.heights->Cells(), GameMapManager::AirWallHeight);
    }
    long BlockedCells() const { return std::ranges::count(map.heightsEx->Cells(), 1); }

    GameMapManager& map = engine::SceneObject::Create().Add<GameMapManager>();
};

TEST_F(HeightsTest, CellsAndPositionsConvertBothWays) {
    Height(20, 40) = 12.5f;
    Height(0, 3) = 7;
    Height(5, 5) = 0;
    bool hasGround = false;
    EXPECT_EQ(Converter::ServerToClient({20, 40}, hasGround), Vector3(30, 12.5f, 90));
    EXPECT_TRUE(hasGround);
    EXPECT_EQ(Converter::ServerToClient({5, 5}, hasGround).y, 125);
    EXPECT_FALSE(hasGround);
    EXPECT_EQ(Converter::ServerToClient({-0.5f, 3.7f}).y, 7);
    EXPECT_EQ(Converter::ClientToServer(Converter::ServerToClient({-3.5f, 7.25f})),
              Vector2(-3.5f, 7.25f));
    EXPECT_EQ(Converter::UpdateHeight({30.1f, 99, 89.9f}), Vector3(30.1f, 12.5f, 89.9f));
    EXPECT_EQ(Converter::UpdateHeight({1e30f, 99, 0}).y, 0);

    map.m_iDeltaX = 90;  // the grid begins ten cells farther west
    EXPECT_EQ(map.SampleHeightbyGrid(10, 40), 12.5f);
    EXPECT_EQ(map.SampleHeight(27.6f, 89.9f), 12.5f);
}

TEST_F(HeightsTest, SlopesAreBlendedAndCliffsAreNot) {
    Height(11, 10) = 2;
    Height(10, 11) = 3;
    Height(63, 63) = 1.5f;
    EXPECT_FLOAT_EQ(Blended(10.5f, 10), 1.5f);
    EXPECT_FLOAT_EQ(Blended(10, 10.5f), 1);
    EXPECT_FLOAT_EQ(Blended(10.5f, 10.5f), 1.25f);
    EXPECT_FLOAT_EQ(Blended(63.5f, 63.5f), 1.5f);
    EXPECT_EQ(Blended(-0.5f, 10), 0);
    EXPECT_EQ(Blended(64, 10), 0);
}

TEST_F(HeightsTest, AnExtraBlockCoversAStripUntilItIsRemoved) {
    map.AddExHeight(1, 3, 30, 30, 0);
    EXPECT_EQ(BlockedCells(), 0) << "only kind 2 blocks";
    map.AddExHeight(1, 2, 30, 30, 0);
    map.AddExHeight(1, 2, 30, 50, 0);
    EXPECT_EQ(BlockedCells(), 120);
    EXPECT_TRUE(map.SampleHeightEx(25 + 10.5f / 4, 100 - 31.5f / 4));
    EXPECT_EQ(map.SampleHeightbyGrid(49, 29, true), 0);
    EXPECT_EQ(map.SampleHeightbyGrid(49, 29, false), 1);
    EXPECT_EQ(map.SampleHeightbyGrid(50, 29, true), 1);
    map.RemoveExHeight(1);
    map.AddExHeight(2, 2, 60, 0, 0);
    EXPECT_EQ(BlockedCells(), 24) << "row 1 alone, up to the grid's edge";
}

TEST_F(HeightsTest, WallsRaiseTheirCellsAndGiveTheGroundBack) {
    Height(12, 10) = 4;
    const HeightGrid before = *map.heights;
    map.CreateInvisibleWallLine(1, 10, 10, 14, 10);
    EXPECT_EQ(WallCells(), 6 + 4 + 4);
    EXPECT_EQ(Height(15, 10), 1);

    map.CreateInvisibleWallLine(2, 12, 14, 11, 5);
    const int circle = map.CreateInvisibleWallCircle(2, 2, 10);
    map.CreateInvisibleWallLine(3, 40, 40, 50, 45);
    map.CreateInvisibleWallLine(3, 0, 0, 2147483647, 0);
    map.DestroyInvisibleWall(1);
    EXPECT_EQ(Height(12, 10), GameMapManager::AirWallHeight) << "the other wall still stands there";
    EXPECT_EQ(Height(2, 12), GameMapManager::AirWallHeight);
    for (const int id : {2, circle, 3, 77}) map.DestroyInvisibleWall(id);
    EXPECT_TRUE(*map.heights == before);
}

TEST_F(HeightsTest, OnlyLineWallsStopASegment) {
    map.CreateInvisibleWallLine(1, 10, 10, 20, 10);
    map.CreateInvisibleWallCircle(40, 40, 5);
    EXPECT_TRUE(map.CheckAirWallIntersect({15, 5}, {16, 15}));
    EXPECT_TRUE(map.CheckAirWallIntersect({15, 5}, {15, 10})) << "touching";
    EXPECT_FALSE(map.CheckAirWallIntersect({19, 5}, {25, 11}));
    EXPECT_FALSE(map.CheckAirWallIntersect({21, 10}, {30, 10})) << "in line with it";
    EXPECT_FALSE(map.CheckAirWallIntersect({40, 40}, {60, 40}));
}

TEST_F(HeightsTest, WithoutAGridNothingIsSampledOrWritten) {
    map.heights = nullptr;
    map.AddExHeight(1, 2, 30, 30, 45);
    map.DestroyInvisibleWall(map.CreateInvisibleWallCircle(30, 30, 5));
    EXPECT_EQ(Blended(30, 30), 0);
    EXPECT_FALSE(map.SampleHeightEx(32.5f, 92.5f));
}

TEST(GridInformation, FlagsDecideForTheSmallestWalkerAlone) {
    GridInformation cell;
    cell.SetWalkBlocker(1, true);
    for (const auto& [flags, blocks] : {std::pair(2, true), {8, false}, {16, true}}) {
        cell.Data = flags;
        cell.UpdateWalkBlocker();
        EXPECT_EQ(cell.IsWalkBlocker(0), blocks) << flags;
    }
    EXPECT_TRUE(cell.IsWalkBlocker(1));
    EXPECT_FALSE(cell.IsTree());
}

}  // namespace
}  // namespace game
