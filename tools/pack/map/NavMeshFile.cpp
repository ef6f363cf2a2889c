/*
 * Turns the walkable cells of a map into a Recast navigation mesh and returns it as bytes. The
 * cells become columns of voxels, which Recast thins to open floor, splits into regions, outlines,
 * and covers with polygons and a finer height mesh. Each stage reads what earlier ones left, so
 * their order is fixed, and one check turns a failure of any into the same error about the map.
 * The polygons and the height mesh then go into a Stream.
 */
#include <recastnavigation/Recast.h>

#include <cstdint>
#include <memory>
#include <vector>

#include "pack/map/MapFiles.h"
#include "pack/map/Stream.h"

namespace game::pack {

namespace {

constexpr int kVersion = 1;
constexpr float kVoxelWidth = 1.0f / mapsource::kCellsPerUnit;
constexpr int kVoxelCentimetres = 5;  // its height
constexpr int kCorners = 6;           // of a polygon, at most

// In voxels.
constexpr int kBodyHeight = 40;
// With voxels 0.05 high, a step of 20 voxels, or 1 unit, still joins two neighbouring cells.
constexpr int kClimb = 20;
constexpr int kClearance = 2;  // more than the outline's error, so no path cuts a blocked cell
constexpr float kOutlineError = 1.0f;
constexpr int kLongestEdge = 48;
constexpr int kSmallestIsland = 64;
constexpr int kMergedRegion = 400;

// In units.
constexpr float kDetailSpacing = 1.5f;
constexpr float kDetailError = 0.12f;

// Pairs a Recast object with its own free function, so it is released however the caller ends.
template <class T>
auto Owned(T* made, void (*free)(T*)) {
    return std::unique_ptr<T, void (*)(T*)>(made, free);
}

template <class T>
std::vector<T> Copy(const T* values, int count) {
    return {values, values + count};
}

}  // namespace

std::string NavMeshFile(const Land& land) {
    const mapsource::MapSource& map = land.Map();
    const auto check = [&](bool hasWorked) {
        if (!hasWorked) map.Require("size").Fail("the walkable area yields no navigation mesh");
    };
    // False turns off Recast's log and timers.
    rcContext context(false);

    // Each cell with a floor is one voxel. Invisible walls come and go, so they are left out.
    const glm::vec3 low = land.ToWorld({0, map.Size().y}, 0),
                    high = land.ToWorld({map.Size().x, 0}, 330);
    const auto voxels = Owned(rcAllocHeightfield(), rcFreeHeightField);
    check(rcCreateHeightfield(&context, *voxels, map.Width(), map.Height(), &low.x, &high.x,
                              kVoxelWidth, kVoxelCentimetres / 100.0f));
    for (int y = 0; y < map.Height(); ++y) {
        for (int x = 0; x < map.Width(); ++x) {
            // Rounds down to whole voxels: 123 cm gives 24, and less than 5 cm gives 0, which
            // counts as no floor.
            const auto top =
                static_cast<unsigned short>(map.CentimetresAt(x, y) / kVoxelCentimetres);
            if (top == 0) continue;
            // The map's rows run southwards and Recast's northwards, so the last row becomes row
            // 0.
            check(
                rcAddSpan(&context, *voxels, x, map.Height() - 1 - y, 0, top, RC_WALKABLE_AREA, 1));
        }
    }

    const auto open = Owned(rcAllocCompactHeightfield(), rcFreeCompactHeightfield);
    const auto outlines = Owned(rcAllocContourSet(), rcFreeContourSet);
    const auto mesh = Owned(rcAllocPolyMesh(), rcFreePolyMesh);
    const auto detail = Owned(rcAllocPolyMeshDetail(), rcFreePolyMeshDetail);
    // The first failure stops the chain. Recast can also succeed with no polygons at all, hence
    // the test of npolys.
    check(rcBuildCompactHeightfield(&context, kBodyHeight, kClimb, *voxels, *open) &&
          rcErodeWalkableArea(&context, kClearance, *open) &&
          rcBuildDistanceField(&context, *open) &&
          rcBuildRegions(&context, *open, 0, kSmallestIsland, kMergedRegion) &&
          rcBuildContours(&context, *open, kOutlineError, kLongestEdge, *outlines) &&
          rcBuildPolyMesh(&context, *outlines, kCorners, *mesh) && mesh->npolys > 0 &&
          rcBuildPolyMeshDetail(&context, *mesh, *open, kDetailSpacing, kDetailError, *detail));

    Stream out;
    out.Add('N', 'A', 'V', 'M', kVersion, Copy(mesh->bmin, 3), Copy(mesh->bmax, 3), mesh->cs,
            mesh->ch);
    out.Add(mesh->nverts, mesh->npolys, detail->nverts, detail->ntris);
    // A polygon takes 12 numbers: up to six corners, padded, then the neighbours across its edges.
    out.Add(Copy(mesh->verts, 3 * mesh->nverts), Copy(mesh->polys, 2 * kCorners * mesh->npolys));
    // There is one detail mesh for each polygon, so the counts above need no nmeshes.
    out.Add(Copy(detail->meshes, 4 * detail->nmeshes), Copy(detail->verts, 3 * detail->nverts),
            Copy(detail->tris, 4 * detail->ntris));
    return out.Bytes();
}

}  // namespace game::pack
