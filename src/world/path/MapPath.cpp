#include "world/path/MapPath.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace game {

namespace {

constexpr std::size_t kFirstNodes = 10000;
constexpr std::size_t kMoreNodes = 1000;

/// Far outside every grid, yet safe to add to.
std::int32_t Floor(float value) {
    constexpr std::int32_t kFar = 1 << 29;
    return std::clamp(engine::ToInt(std::floor(value)), -kFar, kFar);
}

}  // namespace

MapPath::MapPath(float gridSize, int width, int height)
    : gridSize(gridSize), nodePool_(kFirstNodes) {
    SetGrids(std::make_shared<MarkerGrid>(width, height));
}

void MapPath::Read(BinaryReader& reader) {
    const std::int32_t width = reader.ReadInt32();
    const std::int32_t height = reader.ReadInt32();
    SetGrids(std::make_shared<MarkerGrid>(ReadGrid<std::int32_t>(reader, width, height)));
}

void MapPath::SetGrids(std::shared_ptr<MarkerGrid> cells) {
    grids_ = std::move(cells);
    nodeIndex_ = {width(), height(), -1};
    usedNodes_ = 0;
}

MapPath::Cell MapPath::CellAt(engine::Vector3 position) const {
    return {Floor(position.x / gridSize) + halfWidth(),
            Floor(position.z / gridSize) + halfHeight()};
}

// ---- walk tests ----

bool MapPath::IsValidForWalk(std::int32_t x, std::int32_t z, int collisionSize) const {
    return grids_->Contains(x, z) && (grids()(x, z) >> (collisionSize & 31) & 1) == 0;
}

bool MapPath::IsValidForWalk(engine::Vector3 position, int collisionSize) const {
    const Cell cell = CellAt(position);
    return IsValidForWalk(cell.x, cell.z, collisionSize);
}

bool MapPath::IsValidForWalk(float gridX, float gridZ, int collisionSize) const {
    return IsValidForWalk(Floor(gridX) + halfWidth(), Floor(gridZ) + halfHeight(), collisionSize);
}

// ---- blockers ----

void MapPath::SetDynamicCollision(engine::Vector3 position, int size, bool isRemove,
                                  std::int32_t type) {
    const Cell center = CellAt(position);
    size = std::clamp(size, -1, std::max(width(), height()));
    for (int x = std::max(center.x - size, 0); x <= std::min(center.x + size, width() - 1); ++x) {
        for (int z = std::max(center.z - size, 0); z <= std::min(center.z + size, height() - 1);
             ++z) {
            std::int32_t& cell = grids()(x, z);
            const bool isStatic = cell >= 1 && cell >> gridTypeMask == 0;
            if (isStatic) continue;
            cell = isRemove ? std::min(cell, 0) : fullMask | type << gridTypeMask;
        }
    }
}

void MapPath::SetDynamicCollision(const std::vector<Cell>& cells, bool isRemove) {
    for (const Cell& at : cells) {
        if (!grids_->Contains(at.x, at.z)) continue;
        std::int32_t& cell = grids()(at.x, at.z);
        if (isRemove) {
            if ((cell & 1) != 0) cell = 0;
        } else if (cell != 1 && cell != 2) {
            cell = fullMask;
        }
    }
}

std::vector<MapPath::Cell> MapPath::CheckCustomGrids(const std::vector<Cell>& footprint) const {
    std::vector<Cell> kept = footprint;
    std::erase_if(kept, [&](Cell at) { return grids_->ValueOr(at.x, at.z, fullMask) == fullMask; });
    return kept;
}

void MapPath::PrepareForPathSearch() {
    for (int x = 0; x < width(); ++x) {
        for (int z = 0; z < height(); ++z) PretestWalkBlocker(x, z, 0);
    }
}

void MapPath::PretestWalkBlocker(int x, int z, std::int32_t type) {
    MarkClearance(grids(), x, z, type, fullMask);
}

// ---- search nodes ----

HValue& MapPath::getHValue(int x, int z) {
    std::int32_t& index = nodeIndex_(x, z);
    if (index < 0) {
        if (usedNodes_ == nodePool_.size()) nodePool_.resize(usedNodes_ + kMoreNodes);
        nodePool_[usedNodes_].Reset();
        index = static_cast<std::int32_t>(usedNodes_++);
    }
    return nodePool_[static_cast<std::size_t>(index)];
}

void MapPath::ResetNodes() {
    std::ranges::fill(nodeIndex_.Cells(), -1);
    usedNodes_ = 0;
}

}  // namespace game
