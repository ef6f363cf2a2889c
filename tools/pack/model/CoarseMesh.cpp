/*
 * Makes a coarser version of a mesh for use from afar and repairs its colours. Simplify thins out
 * each large part with meshoptimizer but keeps indexing the given vertices, so no new vertices
 * arise. MeanColors then compares a part with its coarse form over those same vertices: it spreads
 * the colours of the true triangles over the corners of the nearest coarse ones, and measures how
 * much of the surface still ends up with a wrong colour.
 */
#include "pack/model/CoarseMesh.h"

#include <meshoptimizer.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vec4.hpp>
#include <limits>
#include <map>

namespace game::pack {

namespace {

constexpr std::size_t kFewestTriangles = 256;
// As parts of the mesh's size. Colours smear even where the shape holds, so no error counts as
// less.
constexpr float kSmallestError = 0.025f;
constexpr float kLargestError = 0.05f;
constexpr float kVisibleColorDistance = 16;  // of channels from 0 to 255
constexpr float kPlainColorDistance = 80;
constexpr float kSmallestLoss = 0.1f;  // of the surface; less is trim
constexpr float kLargestLoss = 1.0f / 3;

/// Returns the error.
float SimplifyPart(const std::vector<glm::vec3>& vertices, const std::vector<glm::vec3>& normals,
                   std::vector<std::uint32_t>& indexes) {
    // Vertices are split along every hard edge, and such seams would not move: join them first.
    std::vector<std::uint32_t> joined(indexes.size());
    // Gives all vertices at the same position the index of one of them.
    meshopt_generateShadowIndexBuffer(joined.data(), indexes.data(), indexes.size(),
                                      vertices.data(), vertices.size(), sizeof(glm::vec3),
                                      sizeof(glm::vec3));
    // Remembers which split vertices met at each joined one, since the simplifier overwrites the
    // indexes below. The map's sorted keys also put the originals in ascending order, which the
    // binary search needs.
    std::map<std::uint32_t, std::vector<std::uint32_t>> splits;
    for (std::size_t i = 0; i < indexes.size(); ++i) splits[joined[i]].push_back(indexes[i]);

    // The simplifier looks for seams among all vertices that it is given, used or not.
    std::vector<std::uint32_t> originals;
    std::vector<glm::vec3> points;
    for (const auto& [vertex, copies] : splits) {
        originals.push_back(vertex);
        points.push_back(vertices[vertex]);
    }
    // From here on indexes count within the compact points, and the originals lead back to the
    // mesh's vertices.
    for (std::uint32_t& index : joined) {
        index = static_cast<std::uint32_t>(std::ranges::lower_bound(originals, index) -
                                           originals.begin());
    }
    float error = 0;
    // Aims at a quarter, rounded down to whole triangles: 3072 indexes, or 1024 triangles, become
    // 768. The error limit may stop it earlier. The output has room, as it is as long as the
    // input.
    indexes.resize(meshopt_simplify(indexes.data(), joined.data(), joined.size(), &points[0].x,
                                    points.size(), sizeof(glm::vec3), joined.size() / 12 * 3,
                                    kLargestError, 0, &error));

    // Each corner takes the split vertex that faces most like its new triangle.
    for (std::size_t i = 0; i < indexes.size(); i += 3) {
        const glm::vec3 first = points[indexes[i]];
        // Worked out before the corners are overwritten, since these still index the points. Its
        // length does not matter, as it is the same for all candidates.
        const glm::vec3 facing =
            glm::cross(points[indexes[i + 1]] - first, points[indexes[i + 2]] - first);
        for (std::size_t corner = i; corner < i + 3; ++corner) {
            indexes[corner] = std::ranges::max(
                splits[originals[indexes[corner]]], {},
                [&](std::uint32_t vertex) { return glm::dot(normals[vertex], facing); });
        }
    }
    // The simplifier's error is relative to the mesh's size; the scale turns it into the units of
    // the vertices.
    return std::max(error, kSmallestError) *
           meshopt_simplifyScale(&points[0].x, points.size(), sizeof(glm::vec3));
}

struct Triangle {
    Triangle(const std::vector<glm::vec3>& vertices, const std::uint32_t* corners)
        : a(vertices[corners[0]]),
          b(vertices[corners[1]]),
          c(vertices[corners[2]]),
          normal(glm::cross(b - a, c - a)) {}

    /// Returns the barycentric coordinates of a point of the triangle that is near `point`.
    glm::vec3 SharesNear(glm::vec3 point) const {
        // Each share is the area of the triangle between the point and the opposite side, so any
        // height above the plane drops out. Negative ones become 0, which pulls an outside point
        // to the border: for (0, 0), (1, 0) and (0, 1), the point (2, 0) gives (0, 1, 0), the
        // second corner. The triangle must have an area, or the sum is 0.
        const glm::vec3 shares = glm::max(glm::vec3(glm::dot(glm::cross(c - b, point - b), normal),
                                                    glm::dot(glm::cross(a - c, point - c), normal),
                                                    glm::dot(glm::cross(b - a, point - a), normal)),
                                          0.0f);
        return shares / (shares.x + shares.y + shares.z);
    }
    glm::vec3 At(glm::vec3 shares) const { return a * shares.x + b * shares.y + c * shares.z; }

    glm::vec3 a, b, c;
    glm::vec3 normal;  // as long as twice the area
};

/// Returns the index of the nearest triangle that faces the same side, if there is one.
std::optional<std::size_t> Nearest(const std::vector<Triangle>& triangles, glm::vec3 point,
                                   glm::vec3 normal) {
    std::optional<std::size_t> nearest;
    float least = std::numeric_limits<float>::infinity();
    for (std::size_t i = 0; i < triangles.size(); ++i) {
        // Keeps the two sides of thin cloth apart. It also skips triangles without an area, for
        // which SharesNear would divide by 0.
        if (glm::dot(triangles[i].normal, normal) <= 0) continue;
        const glm::vec3 offset = triangles[i].At(triangles[i].SharesNear(point)) - point;
        if (glm::dot(offset, offset) < least) {
            least = glm::dot(offset, offset);
            nearest = i;
        }
    }
    return nearest;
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
        // Small parts stay as they are but still count in the comparison below.
        if (part.size() / 3 < kFewestTriangles) continue;
        // The mesh is as far off as its worst part.
        coarse.error = std::max(coarse.error, SimplifyPart(vertices, normals, part));
    }
    // Of 1000 triangles, 499 may remain but not 500. An empty mesh ends here too.
    if (CountTriangles(coarse.triangles) * 2 >= CountTriangles(parts)) return std::nullopt;
    return coarse;
}

CoarseColors MeanColors(const std::vector<glm::vec3>& vertices,
                        const std::vector<glm::u8vec4>& colors,
                        const std::vector<std::uint32_t>& part,
                        const std::vector<std::uint32_t>& coarsePart) {
    // As many triangles as before means that the part was not thinned out, so its colours still
    // fit.
    if (coarsePart.size() == part.size()) return {};
    std::vector<Triangle> coarse;
    for (std::size_t i = 0; i < coarsePart.size(); i += 3) {
        // Triangle k here has its corners from k * 3 on in the coarse part; the samples below rely
        // on that.
        coarse.emplace_back(vertices, &coarsePart[i]);
    }

    // Each true triangle gives its colour, by its area, to the corners of the nearest coarse one.
    struct Sum {
        glm::vec4 color{0};
        float weight = 0;
    };
    struct Sample {
        glm::vec4 color;
        float area;
        const std::uint32_t* corners;
        glm::vec3 shares;
    };
    std::map<std::uint32_t, Sum> sums;
    std::vector<Sample> samples;
    for (std::size_t i = 0; i < part.size(); i += 3) {
        const Triangle triangle(vertices, &part[i]);
        const glm::vec3 middle = triangle.At(glm::vec3(1.0f / 3));
        const std::optional<std::size_t> nearest = Nearest(coarse, middle, triangle.normal);
        // Surface that no coarse triangle faces is left out of the colours and of the areas.
        if (!nearest) continue;
        glm::vec4 color(0);
        for (std::size_t corner = i; corner < i + 3; ++corner) {
            color += glm::vec4(colors[part[corner]]) / 3.0f;
        }
        // Kept for the second pass, which can judge the colours only once all means are known.
        const Sample& sample =
            samples.emplace_back(color, glm::length(triangle.normal) / 2, &coarsePart[*nearest * 3],
                                 coarse[*nearest].SharesNear(middle));
        for (int corner = 0; corner < 3; ++corner) {
            Sum& sum = sums[sample.corners[corner]];
            // A triangle of area 2 whose middle has a share of 0.5 at a corner counts there with
            // weight 1.
            sum.color += color * sample.shares[corner] * sample.area;
            sum.weight += sample.shares[corner] * sample.area;
        }
    }

    CoarseColors result;
    for (const auto& [vertex, sum] : sums) {
        // A corner may have got nothing but shares of 0, which have no mean.
        if (sum.weight <= 0) continue;
        const glm::vec4 mean = glm::round(sum.color / sum.weight);
        // A difference of 10 in three channels is a distance of 17.3 and replaces the colour; one
        // of 9 is 15.6 and does not.
        if (glm::distance(mean, glm::vec4(colors[vertex])) > kVisibleColorDistance) {
            result.changed[vertex] = mean;
        }
    }

    float area = 0, lostArea = 0, lostSizes = 0;
    for (const Sample& sample : samples) {
        glm::vec4 shown(0);
        for (int corner = 0; corner < 3; ++corner) {
            const std::uint32_t vertex = sample.corners[corner];
            const auto changed = result.changed.find(vertex);
            // Blends the corners as the coarse triangle would show them, with the changed colours
            // where there are some.
            shown += glm::vec4(changed != result.changed.end() ? changed->second : colors[vertex]) *
                     sample.shares[corner];
        }
        area += sample.area;
        if (glm::distance(shown, sample.color) < kPlainColorDistance) continue;
        lostArea += sample.area;
        // The root of an area is a length, so the quotient below is a mean size in which large
        // triangles count for more: lost areas of 4 and 1 give (4 * 2 + 1 * 1) / 5 = 1.8.
        lostSizes += sample.area * std::sqrt(sample.area);
    }
    // Being strict, this also avoids dividing by 0 when nothing is lost or there are no samples.
    // With 31 of 90 lost, both limits are passed; with 20, only this one.
    if (lostArea > area * kSmallestLoss) result.lostDetail = lostSizes / lostArea;
    result.isPatternLost = lostArea > area * kLargestLoss;
    return result;
}

}  // namespace game::pack
