#include "world/terrain/TileWalkableData.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "core/util/Debuger.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "world/assets/BinaryWriter.h"
#include "world/terrain/TerrainConfig.h"

namespace game {

namespace {

constexpr float kHeightLimit = 10000;  // where the search for the highest and lowest hit starts
constexpr float kAboveSurface = 0.001f;

template <class T>
T CellOf(const TileWalkableData::Floors<T>& floors, int key, int row, int col, T outside) {
    const auto floor = floors.find(key);
    return floor != floors.end() ? floor->second.ValueOr(row, col, outside) : outside;
}

}  // namespace

TileWalkableData::TileWalkableData(std::string key, engine::Vector3 tilePos,
                                   std::shared_ptr<TerrainConfig> terrainConfig)
    : tileKey_(std::move(key)), tilePos_(tilePos), config_(std::move(terrainConfig)) {}

int TileWalkableData::Resolution() const { return config_->heightmapResolution; }

float TileWalkableData::CellSize() const {
    return static_cast<float>(config_->tileSize) / static_cast<float>(Resolution());
}

// ---- the tile's block ----

void TileWalkableData::ReadFloorInfo(BinaryReader& reader) {
    floorKeys_ = reader.ReadArray<std::int32_t>();
}

template <class T>
TileWalkableData::Floors<T> TileWalkableData::ReadFloors(BinaryReader& reader) const {
    Floors<T> floors;
    for (const std::int32_t key : floorKeys_)
        floors[key] = ReadGrid<T>(reader, Resolution(), Resolution());
    return floors;
}

void TileWalkableData::ReadWalkMarker(BinaryReader& reader) {
    markers_ = ReadFloors<std::int32_t>(reader);
}
void TileWalkableData::ReadFloorHeight(BinaryReader& reader) {
    floorHeights_ = ReadFloors<float>(reader);
}
void TileWalkableData::ReadSpaceHeight(BinaryReader& reader) {
    spaceHeights_ = ReadFloors<float>(reader);
}

void TileWalkableData::WriterFloorInfo(BinaryWriter& writer) {
    floorKeys_.clear();
    for (const auto& [key, floor] : markers_) floorKeys_.push_back(key);
    writer.WriteInt32(static_cast<std::int32_t>(floorKeys_.size()));
    writer.WriteArray<std::int32_t>(floorKeys_);
}

template <class T>
bool TileWalkableData::WriteFloors(BinaryWriter& writer, const Floors<T>& floors) const {
    if (!std::ranges::all_of(floorKeys_, [&](int key) { return floors.contains(key); }))
        return false;
    for (const std::int32_t key : floorKeys_) writer.WriteArray(floors.at(key).Cells());
    return true;
}

bool TileWalkableData::WriterWalkMarker(BinaryWriter& writer) const {
    return WriteFloors(writer, markers_);
}
bool TileWalkableData::WriterFloorHeight(BinaryWriter& writer) const {
    return WriteFloors(writer, floorHeights_);
}
bool TileWalkableData::WriterSpaceHeight(BinaryWriter& writer) const {
    return WriteFloors(writer, spaceHeights_);
}

// ---- generation ----

void TileWalkableData::ComputeHeights(unsigned mask, unsigned occlusionMask) {
    mask_ = mask;
    occlusionMask_ = occlusionMask;
    markers_.clear();
    floorHeights_.clear();
    spaceHeights_.clear();
    for (int row = 0; row < Resolution(); ++row) {
        for (int col = 0; col < Resolution(); ++col) {
            for (const auto& [layer, hits] : ProbeCell(row, col))
                SetTerrainDataByFloor(layer, row, col, hits);
        }
    }
}

std::array<engine::Ray, TileWalkableData::RAY_NUM> TileWalkableData::RaysInto(
    engine::Vector2 corner) {
    constexpr float kHeight = 500;
    const auto from = [&](float x, float z) {
        return engine::Ray{{corner.x + x, kHeight, corner.y + z}, -engine::kUp};
    };
    return {from(0, 0), from(1, 0), from(0, 1), from(1, 1), from(0.5f, 0.5f)};
}

std::map<int, std::vector<engine::RayHit>> TileWalkableData::ProbeCell(int row, int col) const {
    const engine::Vector2 corner = engine::Vector2(tilePos_.x, tilePos_.z) +
                                   engine::Vector2(row, col) * CellSize() -
                                   static_cast<float>(config_->tileSize) / 2;
    std::map<int, std::vector<engine::RayHit>> hitsByLayer;
    for (const engine::Ray& ray : RaysInto(corner)) {
        unsigned seenLayers = 0;  // the hits come from the top down
        for (const engine::RayHit& hit : engine::Physics::RayCastAll(ray, kRayLength, mask_)) {
            const int layer = hit.object->Layer();
            if (GetBit(layer, seenLayers) == 0) hitsByLayer[layer].push_back(hit);
            seenLayers |= engine::Layers::Mask(layer);
        }
    }
    return hitsByLayer;
}

void TileWalkableData::SetTerrainDataByFloor(int layer, int row, int col, Hits hitList) {
    const int side = Resolution();
    Array2D<float>& heights = floorHeights_.try_emplace(layer, side, side, DelHeight).first->second;
    Array2D<float>& spaces = spaceHeights_.try_emplace(layer, side, side).first->second;
    MarkerGrid& markers = markers_.try_emplace(layer, side, side).first->second;
    if (!heights.Contains(row, col)) return;
    heights(row, col) = GetFloorHeight(hitList);
    spaces(row, col) = GetFloorSpace(hitList);
    markers(row, col) = GetWalkMarker(hitList);
}

float TileWalkableData::GetFloorHeight(Hits hitList) const {
    float top = -kHeightLimit;
    for (const engine::RayHit& hit : hitList) top = std::max(top, hit.point.y);
    return top;
}

float TileWalkableData::GetFloorSpace(Hits hitList) const {
    float space = DefSpace;
    for (const engine::RayHit& hit : hitList) {
        const engine::Ray upwards{hit.point + engine::kUp * kAboveSurface, engine::kUp};
        if (const auto ceiling = engine::Physics::RayCast(upwards, DefSpace, mask_)) {
            space = std::min(space, ceiling->point.y - hit.point.y);
        }
    }
    return space;
}

std::int32_t TileWalkableData::GetWalkMarker(Hits hitList) const {
    float top = -kHeightLimit;
    float bottom = kHeightLimit;
    for (const engine::RayHit& hit : hitList) {
        if (!hit.object) continue;
        if (GetBit(hit.object->Layer(), occlusionMask_) != 0) return 1;
        top = std::max(top, hit.point.y);
        bottom = std::min(bottom, hit.point.y);
    }
    return top - bottom > config_->blockHeight || top > config_->maxReachTerrainHeight ? 1 : 0;
}

unsigned TileWalkableData::GetBit(int layer, unsigned occlusionMask) {
    return occlusionMask & engine::Layers::Mask(layer);
}

// ---- the debug view ----

void TileWalkableData::DrawGridData() {
    const std::size_t floors = markers_.size();
    if (floors == 0 || floorHeights_.size() != floors || spaceHeights_.size() != floors) {
        return Debuger::LogError("TileWalkableData.DrawGridData 生成地形切片数据失败");
    }
    const int split = Resolution() == MaxResolution ? 2 : 1;
    const int side = Resolution() / split;
    int index = 0;
    for (const auto& [key, floor] : markers_) {
        for (int piece = 0; piece < split * split; ++piece) {
            DrawOneFloorGridData(key, index++, side * (piece / split), side * (piece % split), side,
                                 side);
        }
    }
}

void TileWalkableData::DrawOneFloorGridData(int key, int index, int x, int z, int width,
                                            int height) {
    view_.Draw(
        index,
        {.name = fmt::format("GridData_{}_Index_{}_FloorKey_{}", tileKey_, index, key),
         .position =
             engine::Vector3(x, 0, z) * CellSize() + engine::Vector3(tilePos_.x, 0, tilePos_.z),
         .cellSize = CellSize(),
         .origin = -static_cast<float>(config_->tileSize) / 2,
         .width = width,
         .height = height,
         .floorAt = [&](int a,
                        int b) { return CellOf(floorHeights_, key, x + a, z + b, DelHeight); },
         .colorAt = [&](int a, int b) { return GetGridColorByPos(key, x + a, z + b); }});
}

engine::Color TileWalkableData::GetGridColorByPos(int key, int row, int col) const {
    return WalkGridView::ColorOf(CellOf(markers_, key, row, col, 0), key == DefFloor);
}

}  // namespace game
