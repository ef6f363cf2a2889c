#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "world/path/HValue.h"
#include "world/terrain/WalkGrid.h"

namespace game {

/// The grid on which the scene's moving units walk and block one another, centred on the world's
/// origin. The local player uses the navigation mesh instead.
class MapPath {
public:
    struct Cell {
        std::int32_t x = 0;
        std::int32_t z = 0;

        friend bool operator==(const Cell&, const Cell&) = default;
    };

    static constexpr int maxDynamicCollisizeSize = kMaxCollisionSize;
    static constexpr int gridTypeMask = kMarkerTypeShift;
    static constexpr std::int32_t fullMask = (1 << kMaxCollisionSize) - 1;

    /// All cells are free. Sizes from a file must have been checked against its length.
    MapPath(float gridSize, int width, int height);

    /// Reads the sizes and the cells. Throws `engine::DataError`.
    void Read(BinaryReader& reader);
    /// Shares these cells from now on, and takes their size.
    void SetGrids(std::shared_ptr<MarkerGrid> cells);

    MarkerGrid& grids() const { return *grids_; }
    int width() const { return grids_->Width(); }
    int height() const { return grids_->Height(); }
    int halfWidth() const { return width() / 2; }
    int halfHeight() const { return height() / 2; }
    Cell CellAt(engine::Vector3 position) const;

    // Whether a walker of size 0 or 1 may stand there; never outside the grid.
    bool IsValidForWalk(std::int32_t x, std::int32_t z, int collisionSize) const;
    bool IsValidForWalk(engine::Vector3 position, int collisionSize) const;
    /// Takes a world position that was divided by `gridSize`.
    bool IsValidForWalk(float gridX, float gridZ, int collisionSize) const;

    /// Blocks or frees the square of cells within `size` of the position; static cells stay.
    void SetDynamicCollision(engine::Vector3 position, int size, bool isRemove, std::int32_t type);
    /// Blocks or frees a footprint that went through `CheckCustomGrids`.
    void SetDynamicCollision(const std::vector<Cell>& cells, bool isRemove);
    /// Returns the footprint without the cells that are blocked already or lie outside.
    std::vector<Cell> CheckCustomGrids(const std::vector<Cell>& footprint) const;

    /// Sets the clearance bits. Scene files carry them already.
    void PrepareForPathSearch();
    void PretestWalkBlocker(int x, int z, std::int32_t type);

    /// Returns the search node of a cell inside the grid.
    HValue& getHValue(int x, int z);

    const float gridSize;  // of a cell, in world units

private:
    /// Takes all nodes back from their cells, for a new search.
    void ResetNodes();

    std::shared_ptr<MarkerGrid> grids_;
    Array2D<std::int32_t> nodeIndex_;  // into the pool; -1 for a cell without a node
    std::deque<HValue> nodePool_;      // growing moves no node
    std::size_t usedNodes_ = 0;
};

}  // namespace game
