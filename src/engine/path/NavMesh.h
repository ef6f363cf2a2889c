#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

class dtNavMesh;
class dtNavMeshQuery;

namespace engine {

/// The walkable ground of a map as a Detour mesh; docs/formats.md describes the file. It may be
/// read on any thread, and is used by one thread at a time.
class NavMesh {
public:
    /// The longest distance between two waypoints, in world units.
    static constexpr float kWaypointSpacing = 1;

    NavMesh();
    ~NavMesh();

    /// Throws `DataError` for a damaged file, and is empty then.
    void Read(std::string_view bytes);
    bool IsEmpty() const { return query_ == nullptr; }

    /// Fills `waypoints` with the way from the mesh point nearest to `start` to the one nearest to
    /// `end`, or as close to it as one can walk. Returns false when there is no mesh near either.
    bool FindPath(Vector3 start, Vector3 end, std::vector<Vector3>& waypoints);

private:
    struct Free {
        void operator()(dtNavMesh* mesh) const;
        void operator()(dtNavMeshQuery* query) const;
    };

    /// Moves the point onto the mesh. Returns its polygon, or 0 when there is none near it.
    std::uint32_t Snap(Vector3& point) const;
    /// Continues the waypoints in a straight line across these polygons.
    void AddLeg(Vector3 to, std::span<const std::uint32_t> polygons,
                std::vector<Vector3>& waypoints) const;

    std::unique_ptr<dtNavMesh, Free> mesh_;
    std::unique_ptr<dtNavMeshQuery, Free> query_;
    // Scratch space of a search.
    std::vector<std::uint32_t> corridor_;
    std::vector<Vector3> corners_;
    std::vector<std::uint32_t> cornerPolygons_;
};

}  // namespace engine
