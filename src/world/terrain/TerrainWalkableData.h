#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "world/terrain/WalkGrid.h"

namespace game {

class BinaryWriter;
class GameScene;
struct TerrainConfig;

/// Where the whole scene can be walked and at which heights, floor by floor. Rows run along world x
/// and columns along z. The path grid shares the markers of floor 0.
class TerrainWalkableData {
public:
    static constexpr int DefFloor = 0;

    TerrainWalkableData(float gridSize, int floorCount, int width, int height);

    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    int HalfWidth() const { return width_ / 2; }
    int HalfHeight() const { return height_ / 2; }
    int GetFloorCount() const { return floorCount_; }

    const std::vector<std::shared_ptr<MarkerGrid>>& GetWalkMarkersList() const { return markers_; }
    const std::vector<Array2D<float>>& GetFloorHeightsList() const { return floorHeights_; }
    const std::vector<Array2D<float>>& GetSpaceHeightsList() const { return spaceHeights_; }

    /// Returns 0 outside the grid.
    std::int32_t GetWalkMarker(int row, int col, int floor) const;
    // These two return `kNoFloor` outside the grid.
    float GetFloorHeight(int row, int col, int floor) const;
    float GetFloorSpace(int row, int col, int floor) const;

    // The three parts of the scene file's block, in this order. They throw `engine::DataError`.
    void ReadWalkMarker(BinaryReader& reader);
    void ReadFloorHeight(BinaryReader& reader);
    void ReadSpaceHeight(BinaryReader& reader);

    // ---- authoring ----

    // Return false when floors are missing.
    bool WriterWalkMarker(BinaryWriter& writer) const;
    bool WriterFloorHeight(BinaryWriter& writer) const;
    bool WriterSpaceHeight(BinaryWriter& writer) const;

    // Replace that floor, or append one. Return false for a grid of another size.
    bool BuildWalkMarker(int floor, MarkerGrid grid);
    bool BuildFloorHeight(int floor, Array2D<float> grid);
    bool BuildSpaceHeight(int floor, Array2D<float> grid);

    /// Assembles the floors from the active tiles of those regions, both ends included.
    void GenarateTerrainWalkableData(const TerrainConfig& terrainConfig, int startRx, int startRy,
                                     int endRx, int endRy, GameScene& scene);
    /// Sets the clearance bits of all floors.
    void PrepareForPathSearch();
    void PretestWalkBlocker(int key, int x, int y, std::int32_t type);

    void DrawGridData(const TerrainConfig& terrainConfig);
    void DrawOneFloorGridData(const TerrainConfig& terrainConfig, int key, int index, int x, int z,
                              int width, int height);
    engine::Color GetGridColorByPos(int key, int row, int col) const;

private:
    template <class T>
    bool Fits(const Array2D<T>& grid) const {
        return grid.Width() == width_ && grid.Height() == height_;
    }
    template <class T>
    std::vector<Array2D<T>> ReadFloors(BinaryReader& reader) const;

    int width_;
    int height_;
    int floorCount_;
    std::vector<std::shared_ptr<MarkerGrid>> markers_;
    std::vector<Array2D<float>> floorHeights_;
    std::vector<Array2D<float>> spaceHeights_;  // the headroom
    WalkGridView view_;
};

}  // namespace game
