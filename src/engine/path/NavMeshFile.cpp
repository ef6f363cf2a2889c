/*
 * Reads a navigation mesh from bytes and checks it before Detour sees it, since Detour follows the
 * indices in its input without testing them. The constructor takes the header, the counts and the
 * arrays in the order of the file, then checks polygon by polygon; a failed check throws
 * `DataError`. `Parameters` passes out pointers into this object's arrays, so the object has to
 * outlive their use.
 */
#include "engine/path/NavMeshFile.h"

#include <recastnavigation/DetourNavMeshBuilder.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <span>

#include "engine/base/ByteReader.h"

namespace engine {

namespace {

constexpr std::uint32_t kVersion = 1;
constexpr std::uint32_t kMaxCorners = 6;
// Fills the unused corners of a polygon, and stands for the neighbour of an edge that has none.
constexpr std::uint16_t kNone = 0xFFFF;
constexpr std::uint32_t kMaxPolygons = 0x7FFE;  // the bit above marks a tile's border
constexpr std::uint32_t kMaxDetail = 255;       // vertices or triangles of one polygon
constexpr float kMaxCoordinate = 100000;
// A detail triangle's fourth byte holds two bits per edge; this takes the lower one of each pair.
constexpr std::uint8_t kBoundaryEdges = 0b010101;

void Require(bool holds, const char* fault) {
    if (!holds) throw DataError(fault);
}

float ReadCoordinate(ByteReader& reader) {
    const auto value = reader.Read<float>();
    // NaN fails this comparison, so it is rejected as well.
    Require(std::abs(value) <= kMaxCoordinate, "a coordinate is out of range");
    return value;
}

Vector3 ReadPoint(ByteReader& reader) {
    // Braces evaluate from left to right, which reads x, y and z in order; call parentheses would
    // not promise that.
    return {ReadCoordinate(reader), ReadCoordinate(reader), ReadCoordinate(reader)};
}

template <class T>
std::vector<T> ReadNumbers(ByteReader& reader, std::size_t count) {
    const std::string_view bytes = reader.Take(count * sizeof(T));
    std::vector<T> numbers(count);
    // Copied, as the bytes may not be aligned for `T`. An empty vector may have a null pointer,
    // which `memcpy` must not get.
    if (count > 0) std::memcpy(numbers.data(), bytes.data(), bytes.size());
    return numbers;
}

}  // namespace

NavMeshFile::NavMeshFile(std::string_view bytes) {
    ByteReader reader(bytes);
    Require(reader.Take(4) == "NAVM" && reader.Read<std::uint32_t>() == kVersion,
            "not a navigation mesh of version 1");
    min_ = ReadPoint(reader);
    max_ = ReadPoint(reader);
    voxelWidth_ = reader.Read<float>();
    voxelHeight_ = reader.Read<float>();
    for (const float size : {voxelWidth_, voxelHeight_}) {
        Require(size >= 0.001f && size <= 100, "the voxel size is out of range");
    }
    for (const int axis : {0, 1, 2}) {
        // Detour stores positions as 16-bit voxel counts: at a size of 0.3, a width of 19000 makes
        // 63333 and fits, 20000 makes 66667 and does not. The height is divided by the voxel width
        // too, as Detour's box tree uses that on all axes.
        const float voxels = (max_[axis] - min_[axis]) / voxelWidth_;
        Require(voxels >= 0 && voxels < kNone, "the bounds do not fit the voxel size");
    }

    // Widened to `size_t`, so that the products below do not wrap at 32 bits.
    const std::size_t vertices = reader.Read<std::uint32_t>();
    const std::size_t polygons = reader.Read<std::uint32_t>();
    const std::size_t detailVertices = reader.Read<std::uint32_t>();
    const std::size_t detailTriangles = reader.Read<std::uint32_t>();
    // Fewer vertices than `kNone`, so that no valid index can be mistaken for it.
    Require(vertices < kNone && polygons > 0 && polygons <= kMaxPolygons,
            "a count is out of range");
    vertices_ = ReadNumbers<std::uint16_t>(reader, vertices * 3);
    polygons_ = ReadNumbers<std::uint16_t>(reader, polygons * 2 * kMaxCorners);
    detailMeshes_ = ReadNumbers<std::uint32_t>(reader, polygons * 4);
    detailVertices_ = ReadNumbers<float>(reader, detailVertices * 3);
    detailTriangles_ = ReadNumbers<std::uint8_t>(reader, detailTriangles * 4);
    // Detour's default filter skips polygons without flags.
    flags_.assign(polygons, 1);
    areas_.assign(polygons, 0);

    // These were copied in bulk, past `ReadCoordinate`, and need its check here.
    Require(std::ranges::all_of(detailVertices_,
                                [](float value) { return std::abs(value) <= kMaxCoordinate; }),
            "a coordinate is out of range");
    for (std::size_t polygon = 0; polygon < polygons; ++polygon) CheckPolygon(polygon);
}

void NavMeshFile::CheckPolygon(std::size_t polygon) const {
    // Six corners, then six neighbours: polygon 2 starts at number 24, and its neighbours at 30.
    const std::uint16_t* corners = &polygons_[polygon * 2 * kMaxCorners];
    const std::uint16_t* neighbours = corners + kMaxCorners;
    std::uint32_t count = 0;
    // The first unused slot ends the polygon; what follows it is not looked at.
    for (; count < kMaxCorners && corners[count] != kNone; ++count) {
        Require(corners[count] < vertices_.size() / 3, "a polygon refers to a missing vertex");
        Require(neighbours[count] == kNone || neighbours[count] < PolygonCount(),
                "a polygon refers to a missing neighbour");
    }
    Require(count >= 3, "a polygon has fewer than three corners");
    CheckDetail(polygon, count);
}

void NavMeshFile::CheckDetail(std::size_t polygon, std::uint32_t corners) const {
    const std::uint32_t* detail = &detailMeshes_[polygon * 4];
    const std::size_t firstVertex = detail[0];
    const std::size_t vertices = detail[1];
    const std::size_t firstTriangle = detail[2];
    const std::size_t triangles = detail[3];
    // Detour copies each polygon's vertices, so ranges that overlap would multiply the memory.
    const std::size_t endOfLast = polygon > 0 ? std::size_t{detail[-4]} + detail[-3] : 0;
    // The polygon's own corners count among its detail vertices, hence the lower limit. Ranges
    // have to ascend: after one that starts at 10 with 6 vertices, the next may start at 16 or
    // later.
    Require(vertices >= corners && vertices <= kMaxDetail && firstVertex >= endOfLast &&
                firstVertex + vertices <= detailVertices_.size() / 3,
            "a polygon names missing detail vertices");
    Require(triangles <= kMaxDetail && firstTriangle + triangles <= detailTriangles_.size() / 4,
            "a polygon names missing detail triangles");

    bool hasBoundary = false;  // Detour looks for the nearest such edge, and expects to find one
    for (std::size_t i = firstTriangle; i < firstTriangle + triangles; ++i) {
        const std::uint8_t* triangle = &detailTriangles_[i * 4];
        // Indices count from the polygon's own first detail vertex, not from the start of the
        // array.
        Require(std::max({triangle[0], triangle[1], triangle[2]}) < vertices,
                "a detail triangle refers to a missing vertex");
        hasBoundary = hasBoundary || (triangle[3] & kBoundaryEdges) != 0;
    }
    // Fails for a polygon without detail triangles too.
    Require(hasBoundary, "a polygon's detail has no boundary");
}

dtNavMeshCreateParams NavMeshFile::Parameters() const {
    // The braces zero what is not set below, such as the off-mesh connections, so Detour finds
    // none.
    dtNavMeshCreateParams parameters{};
    parameters.verts = vertices_.data();
    parameters.vertCount = static_cast<int>(vertices_.size() / 3);
    parameters.polys = polygons_.data();
    parameters.polyFlags = flags_.data();
    parameters.polyAreas = areas_.data();
    parameters.polyCount = static_cast<int>(PolygonCount());
    parameters.nvp = kMaxCorners;
    parameters.detailMeshes = detailMeshes_.data();
    parameters.detailVerts = detailVertices_.data();
    parameters.detailVertsCount = static_cast<int>(detailVertices_.size() / 3);
    parameters.detailTris = detailTriangles_.data();
    parameters.detailTriCount = static_cast<int>(detailTriangles_.size() / 4);
    for (const int axis : {0, 1, 2}) {
        parameters.bmin[axis] = min_[axis];
        parameters.bmax[axis] = max_[axis];
    }
    parameters.cs = voxelWidth_;
    parameters.ch = voxelHeight_;
    parameters.walkableClimb = 1;  // how far above a polygon a point still stands on it
    // Lets the search for the nearest polygon skip those whose boxes are out of reach, instead of
    // testing them all.
    parameters.buildBvTree = true;
    return parameters;
}

}  // namespace engine
