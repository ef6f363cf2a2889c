/*
 * Finds ways over a Detour mesh of a single tile. `Read` builds the mesh and sizes the scratch
 * buffers by its polygons. `FindPath` moves both ends onto the mesh, searches a corridor of
 * polygons between them, pulls it tight into corners, and lets `AddLeg` fill each stretch with
 * waypoints that follow the ground. A search writes to the shared buffers, so two must not
 * overlap.
 */
#include "engine/path/NavMesh.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/base/ByteReader.h"
#include "engine/path/NavMeshFile.h"

namespace engine {

namespace {

// The header spells Detour's reference as a plain 32-bit number; a Detour built with 64-bit
// references must not compile here.
static_assert(std::is_same_v<dtPolyRef, std::uint32_t>);

// Half the box in which the mesh is looked for. A caller's heights may be provisional.
constexpr Vector3 kReach{4, 500, 4};
// Ends the filling of long legs; the corners themselves are still added.
constexpr std::size_t kMaxWaypoints = 1 << 16;

// Passes polygons with at least one flag set; `NavMeshFile` gives each the flag 1.
const dtQueryFilter kEverywhere;

}  // namespace

NavMesh::NavMesh() = default;
NavMesh::~NavMesh() = default;

void NavMesh::Free::operator()(dtNavMesh* mesh) const { dtFreeNavMesh(mesh); }
void NavMesh::Free::operator()(dtNavMeshQuery* query) const { dtFreeNavMeshQuery(query); }

void NavMesh::Read(std::string_view bytes) {
    // The query points into the old mesh, so it goes first. Without it the object counts as empty,
    // also when something below throws.
    query_.reset();
    const NavMeshFile file(bytes);
    dtNavMeshCreateParams parameters = file.Parameters();
    unsigned char* tile = nullptr;
    int tileBytes = 0;
    mesh_.reset(dtAllocNavMesh());
    if (!dtCreateNavMeshData(&parameters, &tile, &tileBytes) ||
        dtStatusFailed(mesh_->init(tile, tileBytes, DT_TILE_FREE_DATA))) {
        // The mesh owns the tile only once `init` has succeeded.
        dtFree(tile);
        throw DataError("Detour rejects the navigation mesh");
    }

    // With a node for every polygon no search gives up before it has tried them all.
    const std::size_t polygons = file.PolygonCount();
    query_.reset(dtAllocNavMeshQuery());
    query_->init(mesh_.get(), static_cast<int>(std::max<std::size_t>(polygons + 1, 16)));
    // A way enters a polygon at most once; the corners need room for both ends besides.
    corridor_.resize(polygons);
    corners_.resize(polygons + 2);
    cornerPolygons_.resize(corners_.size());
}

dtPolyRef NavMesh::Snap(Vector3& point) const {
    dtPolyRef polygon = 0;
    // Also turns away NaN.
    if (!(glm::length(point) < 1e6f)) return 0;
    // Straight above or below first: with a wrong height, the nearest point may be on a hill aside.
    for (const Vector3 reach : {Vector3(0, kReach.y, 0), kReach}) {
        Vector3 nearest{0};
        query_->findNearestPoly(&point.x, &reach.x, &kEverywhere, &polygon, &nearest.x);
        const bool isBelow = nearest.x == point.x && nearest.z == point.z;
        // The first pass accepts a point just when x and z are unchanged, the second takes the
        // nearest in the wide box.
        if (polygon == 0 || (!isBelow && reach != kReach)) continue;
        point = nearest;
        break;
    }
    return polygon;
}

bool NavMesh::FindPath(Vector3 start, Vector3 end, std::vector<Vector3>& waypoints) {
    waypoints.clear();
    if (IsEmpty()) return false;
    const dtPolyRef from = Snap(start);
    const dtPolyRef to = Snap(end);
    if (from == 0 || to == 0) return false;

    int length = 0;
    query_->findPath(from, to, &start.x, &end.x, &kEverywhere, corridor_.data(), &length,
                     static_cast<int>(corridor_.size()));
    if (length == 0) return false;
    const std::span<const dtPolyRef> corridor(corridor_.data(), static_cast<std::size_t>(length));
    // The end cannot be reached: Detour then returns the way to the polygon closest to it, and the
    // path ends at that polygon's nearest point.
    if (corridor.back() != to) {
        const Vector3 wanted = end;
        query_->closestPointOnPoly(corridor.back(), &wanted.x, &end.x, nullptr);
    }
    int corners = 0;
    query_->findStraightPath(&start.x, &end.x, corridor.data(), length, &corners_[0].x, nullptr,
                             cornerPolygons_.data(), &corners, static_cast<int>(corners_.size()));
    if (corners == 0) return false;

    waypoints.push_back(corners_[0]);
    // Corners come in the corridor's order, so each search goes on from the last polygon entered.
    // A leg includes the polygon entered at its end, as the corner lies on the border.
    auto leg = corridor.begin();
    for (std::size_t i = 1; i < static_cast<std::size_t>(corners); ++i) {
        // A corner names the polygon that is entered there; the last one names none.
        const auto next = std::find(leg, corridor.end(), cornerPolygons_[i]);
        AddLeg(corners_[i], {leg, next == corridor.end() ? next : next + 1}, waypoints);
        if (next != corridor.end()) leg = next;
    }
    return true;
}

void NavMesh::AddLeg(Vector3 to, std::span<const dtPolyRef> polygons,
                     std::vector<Vector3>& waypoints) const {
    const Vector3 from = waypoints.back();
    // Measured from above: 2.5 units take 3 steps, so two points are added before the corner.
    const int steps = ToInt(std::ceil(std::hypot(to.x - from.x, to.z - from.z) / kWaypointSpacing));
    for (int step = 1; step < steps && waypoints.size() < kMaxWaypoints; ++step) {
        Vector3 point = Lerp(from, to, static_cast<float>(step) / static_cast<float>(steps));
        // A leg is straight only from above: it follows the ground over hills.
        const auto below = std::ranges::find_if(polygons, [&](dtPolyRef polygon) {
            return dtStatusSucceed(query_->getPolyHeight(polygon, &point.x, &point.y));
        });
        // Polygons already passed are not asked again. If none lies below, the point keeps the
        // height between the leg's ends.
        if (below != polygons.end()) polygons = {below, polygons.end()};
        waypoints.push_back(point);
    }
    waypoints.push_back(to);
}

}  // namespace engine
