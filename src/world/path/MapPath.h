#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <exception>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/base/Math.h"
#include "world/path/HValue.h"
#include "world/path/MapHeap.h"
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

    using PathFindEndBack = engine::Delegate<void(const std::vector<engine::Vector3>& paths)>;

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

    // ---- the search (MapPath.Search.cpp) ----

    /// Starts a search in place of any that runs. What `maxComputeCount` steps do not finish goes
    /// on in `Update`. When the end cannot be reached, the path leads to the nearest cell if the
    /// start lies in a large area; in a small one the callback never comes.
    void RequestPaths(engine::Vector3 start, engine::Vector3 end, int collisionSize,
                      PathFindEndBack callback, int maxComputeCount);
    /// Searches inside the call. The result is empty when there is no path.
    void RequestPaths(engine::Vector3 start, engine::Vector3 end, int collisionSize,
                      std::vector<engine::Vector3>& result);
    /// Goes on with the running search for about so many steps.
    void RequestPathsImmed(engine::Vector3 start, engine::Vector3 end, int collisionSize,
                           int maxComputeCount);
    /// Once per frame.
    void Update();
    /// Ends the running search without an answer.
    void Clear();

    /// 0 within a thousandth of it.
    static int Sign(double value);
    static float Distance(float x, float y, float tx, float ty);
    /// The distance by straight and diagonal steps.
    static float HeapHFunction(float nx, float ny, float gx, float gy);

    // ---- straight walks and the shape of a path (MapPath.Shaping.cpp) ----

    /// Returns how far a walker gets on the straight line, in world units.
    float TryWalkDistance(engine::Vector3 start, engine::Vector3 target, int collisionSize) const;
    /// Returns `start` and the corners of those cells at which the walker has to turn.
    std::vector<engine::Vector3> BuildPath(std::span<const HValue> nodes, engine::Vector3 start,
                                           engine::Vector3 end, int collisionSize) const;
    /// Moves the turns of `paths` away from the corners that they lead round, where the legs before
    /// and after such a turn stay free.
    void OptimizePath();
    void ReCacluteTurnPoint(engine::Vector3 front, engine::Vector3 end,
                            engine::Vector3& turn) const;
    /// Equal for steps in the same direction.
    static int GetDirection(const HValue& p, const HValue& c);
    // The next border of a cell on that side; one on which `c` lies does not count.
    static float Left(float c);
    static float Right(float c);

    bool pathFindEnd = true;  // no search is running
    // What the last search found.
    std::vector<HValue> pathHValues;
    std::vector<engine::Vector3> paths;

    const float gridSize;  // of a cell, in world units

private:
    struct Request {
        engine::Vector3 start{0};
        engine::Vector3 end{0};
        int collisionSize = 0;
        PathFindEndBack callback;
    };

    bool CanWalkStraight(engine::Vector3 from, engine::Vector3 to, int collisionSize) const;
    /// The one with the smaller coordinates, at height 0.
    engine::Vector3 CornerOf(int x, int z) const;
    /// Opens the side's own cell and those round it that can be walked to. Side 0 is the start.
    void Seed(int side);
    bool CanStep(const HValue& from, Cell direction, int collisionSize) const;
    /// Returns the neighbour, opened or given the shorter way where that is due.
    HValue& Reach(const HValue& from, Cell direction, int side);
    /// Notes the node nearest to the end. True when the search should settle for that one.
    bool IsHopeless(const HValue& from, HValue& reached);
    /// Joins the chains of the two nodes at which the sides have met.
    void Finish(const HValue& ofStart, const HValue* ofEnd, engine::Vector3 start,
                engine::Vector3 end, int collisionSize);
    void Report();
    void Fail(const std::exception& failure);
    /// Takes all nodes back from their cells, for a new search.
    void ResetNodes();

    std::shared_ptr<MarkerGrid> grids_;
    Array2D<std::int32_t> nodeIndex_;  // into the pool; -1 for a cell without a node
    std::deque<HValue> nodePool_;      // growing moves no node
    std::size_t usedNodes_ = 0;

    Request request_;
    // Of the start's side and the end's.
    std::array<Cell, 2> ends_;
    std::array<MapHeap, 2> heaps_;
    HValue* nearestTarget_ = nullptr;  // in the pool
};

}  // namespace game
