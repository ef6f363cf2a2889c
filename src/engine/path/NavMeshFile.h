#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

struct dtNavMeshCreateParams;

namespace engine {

/// The content of a navigation file. Detour trusts what it is given, so every count, index and
/// coordinate is checked here.
class NavMeshFile {
public:
    /// Throws `DataError`.
    explicit NavMeshFile(std::string_view bytes);

    /// The result points into this object.
    dtNavMeshCreateParams Parameters() const;
    std::size_t PolygonCount() const { return flags_.size(); }

private:
    void CheckPolygon(std::size_t polygon) const;
    void CheckDetail(std::size_t polygon, std::uint32_t corners) const;

    Vector3 min_{0};
    Vector3 max_{0};
    float voxelWidth_ = 0;
    float voxelHeight_ = 0;
    std::vector<std::uint16_t> vertices_;
    std::vector<std::uint16_t> polygons_;
    std::vector<std::uint32_t> detailMeshes_;
    std::vector<float> detailVertices_;
    std::vector<std::uint8_t> detailTriangles_;
    // The same for all polygons.
    std::vector<std::uint16_t> flags_;
    std::vector<std::uint8_t> areas_;
};

}  // namespace engine
