#include "localserver/sim/Ground.h"

#include <utility>

#include "map/MapSource.h"

namespace game::server {

Ground::Ground(std::string sourceFile) : sourceFile_(std::move(sourceFile)) {}

Ground::~Ground() = default;

const mapsource::MapSource& Ground::Source() const {
    if (!source_) {
        source_ = std::make_unique<mapsource::MapSource>(mapsource::MapSource::Load(sourceFile_));
    }
    return *source_;
}

bool Ground::IsWalkable(Cell cell) const {
    const mapsource::MapSource& map = Source();
    return cell.x >= 0 && cell.y >= 0 && cell.x < static_cast<float>(map.Width()) &&
           cell.y < static_cast<float>(map.Height()) && map.IsWalkable(cell.X(), cell.Y());
}

bool Ground::IsNearlyWalkable(Cell cell) const {
    for (const float x : {0.0f, -1.0f, 1.0f}) {
        for (const float y : {0.0f, -1.0f, 1.0f}) {
            if (IsWalkable(cell + Cell{x, y})) return true;
        }
    }
    return false;
}

bool Ground::IsFree(Cell from, Cell to) const {
    while (from != to) {
        from = Towards(from, to, 0.5f);
        if (!IsWalkable(from)) return false;
    }
    return true;
}

Cell Ground::Size() const {
    return {static_cast<float>(Source().Width()), static_cast<float>(Source().Height())};
}

int Ground::Land() const { return Source().Scene(); }

float Ground::HeightAt(Cell cell) const { return Source().HeightAt(cell.X(), cell.Y()); }

}  // namespace game::server
