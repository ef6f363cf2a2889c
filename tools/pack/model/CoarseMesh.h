#pragma once

#include <cstdint>
#include <glm/ext/vector_uint4_sized.hpp>
#include <glm/vec3.hpp>
#include <map>
#include <optional>
#include <vector>

namespace game::pack {

/// Vertex indexes, three for each triangle, a list for each part of a mesh.
using TriangleLists = std::vector<std::vector<std::uint32_t>>;

/// About a quarter of a mesh's triangles, over the same vertices.
struct CoarseMesh {
    TriangleLists triangles;
    float error = 0;  // how far its surface is from the true one
};

/// Empty for a mesh that is too small to gain from it, or that cannot lose half of its triangles.
/// There is a normal for each vertex.
std::optional<CoarseMesh> Simplify(const std::vector<glm::vec3>& vertices,
                                   const std::vector<glm::vec3>& normals,
                                   const TriangleLists& parts);

struct CoarseColors {
    std::map<std::uint32_t, glm::u8vec4> changed;  // by vertex
    float lostDetail = 0;  // the size of what no longer shows, such as stripes
    /// So much of the surface has another colour that it looks like another thing.
    bool isPatternLost = false;
};

/// The vertices that survive are mostly those of edges, whose trim would colour a whole cape.
/// Returns the mean colour of the surface that each vertex of a coarse part stands for, where that
/// is visibly not its own.
CoarseColors MeanColors(const std::vector<glm::vec3>& vertices,
                        const std::vector<glm::u8vec4>& colors,
                        const std::vector<std::uint32_t>& part,
                        const std::vector<std::uint32_t>& coarsePart);

}  // namespace game::pack
