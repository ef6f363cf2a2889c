#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/physics/Physics.h"
#include "world/terrain/WalkGrid.h"

namespace game {

class BinaryWriter;
struct TerrainConfig;

/// Where one tile can be walked. A floor is named by the layer of the surfaces that form it. The
/// game reads it with the tile; authoring generates it by ray casts.
class TileWalkableData {
public:
    /// By floor key.
    template <class T>
    using Floors = std::map<std::int32_t, Array2D<T>>;
    using Hits = std::span<const engine::RayHit>;

    static constexpr int RAY_NUM = 5;  // per cell
    static constexpr float kRayLength = 2000;
    static constexpr float DefSpace = kNoFloor;
    static constexpr float DelHeight = kNoFloor;
    static constexpr int MaxResolution = 128;
    static constexpr int DefFloor = 8;

    /// `tilePos` is the tile's centre.
    TileWalkableData(std::string key, engine::Vector3 tilePos,
                     std::shared_ptr<TerrainConfig> terrainConfig);

    // The four parts of the tile's block, in this order. They throw `engine::DataError`.
    void ReadFloorInfo(BinaryReader& reader);
    void ReadWalkMarker(BinaryReader& reader);
    void ReadFloorHeight(BinaryReader& reader);
    void ReadSpaceHeight(BinaryReader& reader);

    const Floors<std::int32_t>& GetWalkMarkerDic() const { return markers_; }
    const Floors<float>& GetFloorHeightDic() const { return floorHeights_; }
    const Floors<float>& GetFloorSpaceDic() const { return spaceHeights_; }

    // ---- authoring ----

    /// The rays that look at a cell from above: one unit apart from its lower corner on, and the
    /// middle between them.
    static std::array<engine::Ray, RAY_NUM> RaysInto(engine::Vector2 corner);

    void WriterFloorInfo(BinaryWriter& writer);
    // Return false when a floor is missing.
    bool WriterWalkMarker(BinaryWriter& writer) const;
    bool WriterFloorHeight(BinaryWriter& writer) const;
    bool WriterSpaceHeight(BinaryWriter& writer) const;

    /// Rays see the layers of `mask`; those of `occlusionMask` cannot be walked on.
    void ComputeHeights(unsigned mask, unsigned occlusionMask);
    void SetTerrainDataByFloor(int layer, int row, int col, Hits hitList);
    float GetFloorHeight(Hits hitList) const;
    float GetFloorSpace(Hits hitList) const;
    std::int32_t GetWalkMarker(Hits hitList) const;
    static unsigned GetBit(int layer, unsigned occlusionMask);

    void DrawGridData();
    void DrawOneFloorGridData(int key, int index, int x, int z, int width, int height);
    engine::Color GetGridColorByPos(int key, int row, int col) const;

private:
    int Resolution() const;
    float CellSize() const;
    template <class T>
    Floors<T> ReadFloors(BinaryReader& reader) const;
    template <class T>
    bool WriteFloors(BinaryWriter& writer, const Floors<T>& floors) const;
    /// Returns, by layer, the highest hit of each of the cell's rays.
    std::map<int, std::vector<engine::RayHit>> ProbeCell(int row, int col) const;

    std::string tileKey_;
    engine::Vector3 tilePos_;
    std::shared_ptr<TerrainConfig> config_;
    std::vector<std::int32_t> floorKeys_;  // in the block's order
    Floors<std::int32_t> markers_;         // 1 blocked, 0 free
    Floors<float> floorHeights_;
    Floors<float> spaceHeights_;
    unsigned mask_ = 0;
    unsigned occlusionMask_ = 0;
    WalkGridView view_;
};

}  // namespace game
