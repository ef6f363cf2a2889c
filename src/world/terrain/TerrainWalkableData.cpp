#include "world/terrain/TerrainWalkableData.h"

#include <fmt/format.h>

#include <map>
#include <utility>

#include "world/assets/BinaryWriter.h"
#include "world/scene/GameScene.h"
#include "world/terrain/Tile.h"
#include "world/terrain/TileWalkableData.h"

namespace game {

namespace {

constexpr std::int32_t kKeptBits = 2;  // by the clearance pass

template <class Floor>
const Floor* FloorAt(const std::vector<Floor>& floors, int floor) {
    return floor >= 0 && floor < std::ssize(floors) ? &floors[static_cast<std::size_t>(floor)]
                                                    : nullptr;
}

template <class Floor>
bool Install(std::vector<Floor>& floors, int floor, Floor grid) {
    if (FloorAt(floors, floor) != nullptr) {
        floors[static_cast<std::size_t>(floor)] = std::move(grid);
    } else {
        floors.push_back(std::move(grid));
    }
    return true;
}

float HeightAt(const std::vector<Array2D<float>>& floors, int row, int col, int floor) {
    const Array2D<float>* grid = FloorAt(floors, floor);
    return grid != nullptr ? grid->ValueOr(row, col, kNoFloor) : kNoFloor;
}

bool WriteHeights(BinaryWriter& writer, const std::vector<Array2D<float>>& floors, int count) {
    if (std::ssize(floors) < count) return false;
    for (int floor = 0; floor < count; ++floor) writer.WriteArray(FloorAt(floors, floor)->Cells());
    return true;
}

/// The scene's grids of one kind while they are assembled from those of the tiles.
template <class T>
struct Assembly {
    void Add(const TileWalkableData::Floors<T>& tile, int originRow, int originCol) {
        for (const auto& [key, part] : tile) {
            floors.try_emplace(key, blank).first->second.Paste(originRow, originCol, part);
        }
    }

    Array2D<T> blank;
    TileWalkableData::Floors<T> floors{};
};

}  // namespace

TerrainWalkableData::TerrainWalkableData(float /*gridSize*/, int floorCount, int width, int height)
    : width_(width), height_(height), floorCount_(floorCount) {}

std::int32_t TerrainWalkableData::GetWalkMarker(int row, int col, int floor) const {
    const auto* grid = FloorAt(markers_, floor);
    return grid != nullptr ? (*grid)->ValueOr(row, col, 0) : 0;
}

float TerrainWalkableData::GetFloorHeight(int row, int col, int floor) const {
    return HeightAt(floorHeights_, row, col, floor);
}

float TerrainWalkableData::GetFloorSpace(int row, int col, int floor) const {
    return HeightAt(spaceHeights_, row, col, floor);
}

// ---- the scene file's block ----

template <class T>
std::vector<Array2D<T>> TerrainWalkableData::ReadFloors(BinaryReader& reader) const {
    // Floors without cells would take no bytes, so that nothing would limit their number.
    if (floorCount_ > 0 && (width_ == 0 || height_ == 0)) {
        throw engine::DataError("the walk grid has floors but no cells");
    }
    std::vector<Array2D<T>> floors;
    for (int floor = 0; floor < floorCount_; ++floor) {
        floors.push_back(ReadGrid<T>(reader, width_, height_));
    }
    return floors;
}

void TerrainWalkableData::ReadWalkMarker(BinaryReader& reader) {
    markers_.clear();
    for (MarkerGrid& floor : ReadFloors<std::int32_t>(reader)) {
        markers_.push_back(std::make_shared<MarkerGrid>(std::move(floor)));
    }
}

void TerrainWalkableData::ReadFloorHeight(BinaryReader& reader) {
    floorHeights_ = ReadFloors<float>(reader);
}

void TerrainWalkableData::ReadSpaceHeight(BinaryReader& reader) {
    spaceHeights_ = ReadFloors<float>(reader);
}

bool TerrainWalkableData::WriterWalkMarker(BinaryWriter& writer) const {
    if (std::ssize(markers_) < floorCount_) return false;
    for (int floor = 0; floor < floorCount_; ++floor) {
        writer.WriteArray<std::int32_t>((*FloorAt(markers_, floor))->Cells());
    }
    return true;
}

bool TerrainWalkableData::WriterFloorHeight(BinaryWriter& writer) const {
    return WriteHeights(writer, floorHeights_, floorCount_);
}

bool TerrainWalkableData::WriterSpaceHeight(BinaryWriter& writer) const {
    return WriteHeights(writer, spaceHeights_, floorCount_);
}

// ---- assembly ----

bool TerrainWalkableData::BuildWalkMarker(int floor, MarkerGrid grid) {
    return Fits(grid) && Install(markers_, floor, std::make_shared<MarkerGrid>(std::move(grid)));
}

bool TerrainWalkableData::BuildFloorHeight(int floor, Array2D<float> grid) {
    return Fits(grid) && Install(floorHeights_, floor, std::move(grid));
}

bool TerrainWalkableData::BuildSpaceHeight(int floor, Array2D<float> grid) {
    return Fits(grid) && Install(spaceHeights_, floor, std::move(grid));
}

void TerrainWalkableData::GenarateTerrainWalkableData(const TerrainConfig& terrainConfig,
                                                      int startRx, int startRy, int endRx,
                                                      int endRy, GameScene& scene) {
    Assembly<std::int32_t> markers{{width_, height_}};
    Assembly<float> heights{{width_, height_, kNoFloor}};
    Assembly<float> spaces{{width_, height_}};
    const int side = terrainConfig.tileCountPerSide;
    for (int column = 0; column < (endRx - startRx + 1) * side; ++column) {
        for (int row = 0; row < (endRy - startRy + 1) * side; ++row) {
            const Tile* tile =
                scene.FindTile(GameScene::GetKey(startRx + column / side, startRy + row / side,
                                                 column % side - side / 2, row % side - side / 2));
            if (tile == nullptr || !tile->mTileWalkableData) continue;
            const TileWalkableData& part = *tile->mTileWalkableData;
            const int originRow = column * terrainConfig.gridResolution;
            const int originCol = row * terrainConfig.gridResolution;
            markers.Add(part.GetWalkMarkerDic(), originRow, originCol);
            heights.Add(part.GetFloorHeightDic(), originRow, originCol);
            spaces.Add(part.GetFloorSpaceDic(), originRow, originCol);
        }
    }
    const std::size_t floors = spaces.floors.size();
    if (markers.floors.size() != floors || heights.floors.size() != floors) return;

    floorCount_ = 0;
    for (auto& [key, space] : spaces.floors) {
        BuildFloorHeight(floorCount_, std::move(heights.floors[key]));
        BuildSpaceHeight(floorCount_, std::move(space));
        BuildWalkMarker(floorCount_, std::move(markers.floors[key]));
        ++floorCount_;
    }
}

void TerrainWalkableData::PrepareForPathSearch() {
    for (int floor = 0; floor < std::ssize(markers_); ++floor) {
        for (int x = 0; x < width_; ++x) {
            for (int y = 0; y < height_; ++y) PretestWalkBlocker(floor, x, y, 0);
        }
    }
}

void TerrainWalkableData::PretestWalkBlocker(int key, int x, int y, std::int32_t type) {
    if (const auto* grid = FloorAt(markers_, key)) MarkClearance(**grid, x, y, type, kKeptBits);
}

// ---- the debug view ----

void TerrainWalkableData::DrawGridData(const TerrainConfig& terrainConfig) {
    const int resolution = terrainConfig.gridResolution;
    const int split = resolution == TileWalkableData::MaxResolution ? 2 : 1;
    const int columns = width_ / resolution * split;
    const int rows = height_ / resolution * split;
    for (int index = 0; index < floorCount_ * columns * rows; ++index) {
        const int width = width_ / columns;
        const int height = height_ / rows;
        DrawOneFloorGridData(terrainConfig, index / (columns * rows), index,
                             width * (index / rows % columns), height * (index % rows), width,
                             height);
    }
}

void TerrainWalkableData::DrawOneFloorGridData(const TerrainConfig& terrainConfig, int key,
                                               int index, int x, int z, int width, int height) {
    view_.Draw(
        index,
        {.name = fmt::format("GridData_{}_FloorKey_{}", index, key),
         .position = engine::Vector3(x - HalfWidth(), 0, z - HalfHeight()) * terrainConfig.gridSize,
         .cellSize = terrainConfig.gridSize,
         .width = width,
         .height = height,
         .floorAt = [&](int a, int b) { return GetFloorHeight(x + a, z + b, key); },
         .colorAt = [&](int a, int b) { return GetGridColorByPos(key, x + a, z + b); }});
}

engine::Color TerrainWalkableData::GetGridColorByPos(int key, int row, int col) const {
    return WalkGridView::ColorOf(GetWalkMarker(row, col, key), key == DefFloor);
}

}  // namespace game
