#include "pack/model/CoarseMesh.h"

#include <meshoptimizer.h>

#include <algorithm>
#include <cstddef>
#include <glm/geometric.hpp>
#include <map>

namespace game::pack {

namespace {

constexpr std::size_t kFewestTriangles = 256;
// As parts of the mesh's size. Colours smear even where the shape holds, so no error counts as
// less.
constexpr float kSmallestError = 0.025f;
constexpr float kLargestError = 0.05f;

/// Returns the error.
float SimplifyPart(const std::vector<glm::vec3>& vertices, const std::vector<glm::vec3>& normals,
                   std::vector<std::uint32_t>& indexes) {
    // Vertices are split along every hard edge, and such seams would not move: join them first.
    std::vector<std::uint32_t> joined(indexes.size());
    meshopt_generateShadowIndexBuffer(joined.data(), indexes.data(), indexes.size(),
                                      vertices.data(), vertices.size(), sizeof(glm::vec3),
                                      sizeof(glm::vec3));
    std::map<std::uint32_t, std::vector<std::uint32_t>> splits;
    for (std::size_t i = 0; i < indexes.size(); ++i) splits[joined[i]].push_back(indexes[i]);

    // The simplifier looks for seams among all vertices that it is given, used or not.
    std::vector<std::uint32_t> originals;
    std::vector<glm::vec3> points;
    for (const auto& [vertex, copies] : splits) {
        originals.push_back(vertex);
        points.push_back(vertices[vertex]);
    }
    for (std::uint32_t& index : joined) {
        index = static_cast<std::uint32_t>(std::ranges::lower_bound(originals, index) -
                                           originals.begin());
    }
    float error = 0;
    indexes.resize(meshopt_simplify(indexes.data(), joined.data(), joined.size(), &points[0].x,
                                    points.size(), sizeof(glm::vec3), joined.size() / 12 * 3,
                                    kLargestError, 0, &error));

    // Each corner takes the split vertex that faces most like its new triangle.
    for (std::size_t i = 0; i < indexes.size(); i += 3) {
        const glm::vec3 first = points[indexes[i]];
        const glm::vec3 facing =
            glm::cross(points[indexes[i + 1]] - first, points[indexes[i + 2]] - first);
        for (std::size_t corner = i; corner < i + 3; ++corner) {
            indexes[corner] = std::ranges::max(
                splits[originals[indexes[corner]]], {},
                [&](std::uint32_t vertex) { return glm::dot(normals[vertex], facing); });
        }
    }
    return std::max(error, kSmallestError) *
           meshopt_simplifyScale(&points[0].x, points.size(), sizeof(glm::vec3));
}

std::size_t CountTriangles(const TriangleLists& parts) {
    std::size_t count = 0;
    for (const auto& part : parts) count += part.size() / 3;
    return count;
}

}  // namespace

std::optional<CoarseMesh> Simplify(const std::vector<glm::vec3>& vertices,
                                   const std::vector<glm::vec3>& normals,
                                   const TriangleLists& parts) {
    CoarseMesh coarse{parts};
    for (std::vector<std::uint32_t>& part : coarse.triangles) {
        if (part.size() / 3 < kFewestTriangles) continue;
        coarse.error = std::max(coarse.error, SimplifyPart(vertices, normals, part));
    }
    if (CountTriangles(coarse.triangles) * 2 >= CountTriangles(parts)) return std::nullopt;
    return coarse;
}

}  // namespace game::pack
