#pragma once

#include <memory>
#include <string>
#include <vector>

#include "localserver/sim/Cell.h"

namespace mapsource {
class MapSource;
}

namespace game::server {

/// Where one can stand on a map. Reads the map's source when it is first asked.
class Ground {
public:
    explicit Ground(std::string sourceFile);
    ~Ground();

    bool IsWalkable(Cell cell) const;
    /// Also true beside a walkable cell: clients report whole cells, and walk along edges.
    bool IsNearlyWalkable(Cell cell) const;
    /// Whether the whole straight line is walkable, leaving out its start.
    bool IsFree(Cell from, Cell to) const;
    /// The corners of the shortest way round what stands between the two, or of the way to the
    /// nearest point that can be reached. Empty when that is hardly nearer than `from`.
    std::vector<Cell> WayRound(Cell from, Cell to) const;
    float HeightAt(Cell cell) const;
    const std::string& SourceFile() const { return sourceFile_; }
    Cell Size() const;
    /// The scene that names its files.
    int Land() const;

private:
    const mapsource::MapSource& Source() const;

    std::string sourceFile_;
    mutable std::unique_ptr<const mapsource::MapSource> source_;
};

}  // namespace game::server
