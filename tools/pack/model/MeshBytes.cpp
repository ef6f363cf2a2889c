/*
 * Turns a glTF mesh into one string of bytes, mirrored into the left-handed space. Each primitive
 * is appended to vertex arrays that all parts share, and gets a triangle list of its own.
 * Afterwards a coarser form is sought, whose recoloured corners may add vertices, and everything
 * is written in a fixed order: counts and flags, vertex arrays, triangles, bind poses and the
 * coarse form. Bad input ends in an exception, so no partial result is returned.
 */
#include "pack/model/MeshBytes.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <glm/common.hpp>
#include <glm/ext/vector_float2.hpp>
#include <glm/ext/vector_float4.hpp>
#include <glm/ext/vector_uint4_sized.hpp>
#include <glm/gtx/component_wise.hpp>
#include <map>
#include <vector>

#include "pack/Bytes.h"
#include "pack/model/CoarseMesh.h"

namespace game::pack {

namespace {

/// Which arrays follow the vertices.
enum Arrays : std::uint32_t {
    // Single bits that add up in one number: normals and bone weights together give 65. Whoever
    // reads the bytes learns from it which arrays to expect.
    kNormals = 1,
    kUv = 4,
    kUv2 = 8,
    kColors = 32,
    kBoneWeights = 64,
    kCoarseForm = 128
};

// By default the vertex hangs on bone 0 with its full weight.
struct BoneWeight {
    glm::u8vec4 bones{0};
    glm::vec4 weights{1, 0, 0, 0};
};

// Brings only the greatest weight to the front and leaves the rest unsorted: 0.2, 0.5, 0.3, 0
// becomes 0.5, 0.2, 0.3, 0. Bones move along with their weights.
BoneWeight StrongestFirst(BoneWeight weight) {
    for (int i = 1; i < 4; ++i) {
        if (weight.weights[i] <= weight.weights[0]) continue;
        std::swap(weight.weights[0], weight.weights[i]);
        std::swap(weight.bones[0], weight.bones[i]);
    }
    return weight;
}

void AddParts(std::string& bytes, const TriangleLists& parts) {
    for (const std::vector<std::uint32_t>& part : parts) {
        AddBytes(bytes, static_cast<std::uint32_t>(part.size()));
        AddBytes(bytes, part);
    }
}

// Add is called for each primitive, then Bytes once, since Bytes itself can append vertices and
// set flags.
class MeshReader {
public:
    MeshReader(const GltfFile& file, int skin) : file_(file), skin_(skin) {}

    void Add(const tinygltf::Primitive& part) {
        // A mode of -1 was not given in the file, which in glTF means triangles.
        if (part.mode != TINYGLTF_MODE_TRIANGLES && part.mode != -1) {
            file_.Fail("has a mesh that is not made of triangles");
        }
        // Indices in a primitive count from its own first vertex. If 24 vertices are there
        // already, its index 2 becomes 26.
        const auto start = static_cast<std::uint32_t>(vertices_.size());
        const auto places = Read<glm::vec3>(part, "POSITION");
        for (const glm::vec3& place : places) vertices_.push_back(Mirrored(place));
        const std::size_t count = places.size();

        for (const glm::vec3& normal : Read<glm::vec3>(part, "NORMAL", count, kNormals)) {
            normals_.push_back(Mirrored(normal));
        }
        // Images start at the top there, and at the bottom here.
        for (const glm::vec2& uv : Read<glm::vec2>(part, "TEXCOORD_0", count, kUv)) {
            uv_.emplace_back(uv.x, 1 - uv.y);
        }
        for (const glm::vec2& uv : Read<glm::vec2>(part, "TEXCOORD_1", count, kUv2)) {
            uv2_.emplace_back(uv.x, 1 - uv.y);
        }
        AddColors(part, count);
        AddWeights(part, count);
        AddTriangles(part, start, count);
    }

    std::string Bytes() {
        // The coarse form has to be settled before anything is written, as Recolor can raise the
        // number of vertices and the flags come near the front.
        std::optional<CoarseMesh> coarse = Simplify(vertices_, normals_, triangles_);
        if (coarse && (arrays_ & kColors) && !Recolor(*coarse)) coarse.reset();
        if (coarse) arrays_ |= kCoarseForm;
        std::string bytes;
        AddBytes(bytes, static_cast<std::uint32_t>(vertices_.size()));
        AddBytes(bytes, arrays_);
        AddBytes(bytes, vertices_);
        if (arrays_ & kNormals) AddBytes(bytes, normals_);
        if (arrays_ & kUv) AddBytes(bytes, uv_);
        if (arrays_ & kUv2) AddBytes(bytes, uv2_);
        if (arrays_ & kColors) AddBytes(bytes, colors_);
        if (arrays_ & kBoneWeights) AddBytes(bytes, weights_);
        AddBytes(bytes, static_cast<std::uint16_t>(triangles_.size()));
        AddParts(bytes, triangles_);
        AddBindPoses(bytes);
        if (coarse) {
            AddBytes(bytes, coarse->error);
            AddParts(bytes, coarse->triangles);
        }
        return bytes;
    }

private:
    /// Zeros for a part that lacks what others may have.
    template <class T>
    std::vector<T> Read(const tinygltf::Primitive& part, const char* name, std::size_t count = 0,
                        std::uint32_t array = 0) {
        const auto found = part.attributes.find(name);
        // The zeros keep the array as long as the vertices. The flag stays unset, so an array that
        // no part provides is not written at all.
        if (found == part.attributes.end() && array != 0) return std::vector<T>(count);
        if (found == part.attributes.end()) file_.Fail("has a mesh without places");
        arrays_ |= array;
        const std::vector<float> numbers = file_.Numbers(found->second, T::length());
        std::vector<T> values(numbers.size() / T::length());
        // The numbers lie flat, one value after the other: for three parts each, number 7 is part
        // 1 of value 2.
        for (std::size_t i = 0; i < numbers.size(); ++i) {
            values[i / T::length()][static_cast<int>(i % T::length())] = numbers[i];
        }
        if (count != 0 && values.size() != count) file_.Fail("has too few of", name);
        return values;
    }

    void AddColors(const tinygltf::Primitive& part, std::size_t count) {
        const auto found = part.attributes.find("COLOR_0");
        if (found == part.attributes.end()) {
            // White instead of the zeros that Read would give, so that a part without colours does
            // not turn black beside one that has them.
            colors_.resize(colors_.size() + count, glm::u8vec4(255));
            return;
        }
        const int type = file_.At(file_.Content().accessors, found->second, "accessor").type;
        const auto add = [&](const glm::vec4& color) {
            // Clamped first, because a value outside 0 to 1 would not fit into a byte; 0.5 becomes
            // 128.
            colors_.emplace_back(glm::round(glm::clamp(color, 0.0f, 1.0f) * 255.0f));
        };
        if (type == TINYGLTF_TYPE_VEC4) {
            for (const auto& color : Read<glm::vec4>(part, "COLOR_0", count, kColors)) add(color);
        } else {
            for (const auto& color : Read<glm::vec3>(part, "COLOR_0", count, kColors)) {
                add(glm::vec4(color, 1));
            }
        }
    }

    void AddWeights(const tinygltf::Primitive& part, std::size_t count) {
        if (skin_ < 0) return;
        const auto bones = Read<glm::vec4>(part, "JOINTS_0", count, kBoneWeights);
        const auto weights = Read<glm::vec4>(part, "WEIGHTS_0", count, kBoneWeights);
        const std::size_t joints = file_.At(file_.Content().skins, skin_, "skin").joints.size();
        for (std::size_t i = 0; i < count; ++i) {
            // Checked while the numbers are still floats: once narrowed to a byte, joint 256 would
            // pass for joint 0.
            if (glm::compMin(bones[i]) < 0 ||
                glm::compMax(bones[i]) >= static_cast<float>(joints)) {
                file_.Fail("has a vertex on a joint that does not exist");
            }
            const float sum = weights[i].x + weights[i].y + weights[i].z + weights[i].w;
            // Weights are scaled to a sum of 1, so 2, 1, 1, 0 becomes 0.5, 0.25, 0.25, 0. With a
            // sum of zero there is nothing to scale, and the default takes over.
            if (sum > 0) {
                weights_.push_back(StrongestFirst({glm::u8vec4(bones[i]), weights[i] / sum}));
            } else {
                weights_.emplace_back();
            }
        }
    }

    void AddTriangles(const tinygltf::Primitive& part, std::uint32_t start, std::size_t count) {
        std::vector<std::uint32_t>& triangles = triangles_.emplace_back();
        if (part.indices >= 0) {
            for (const float index : file_.Numbers(part.indices, 1)) {
                // Written as a negation so that NaN, for which every comparison is false, is
                // refused too.
                if (!(index >= 0 && index < static_cast<float>(count))) {
                    file_.Fail("has a triangle with a vertex that does not exist");
                }
                triangles.push_back(start + static_cast<std::uint32_t>(index));
            }
        } else {
            // Without indices, each three vertices in a row form a triangle.
            for (std::uint32_t i = 0; i < count; ++i) triangles.push_back(start + i);
        }
        // The loop below reaches two corners ahead and relies on full triangles.
        if (triangles.size() % 3 != 0) file_.Fail("has an incomplete triangle");
        // Seen from the front they go the other way round here.
        for (std::size_t i = 0; i < triangles.size(); i += 3) {
            std::swap(triangles[i + 1], triangles[i + 2]);
        }
    }

    /// Gives the coarse form copies of the vertices that need another colour there. Details that
    /// it loses add to its error. False if it loses too much to be of use.
    bool Recolor(CoarseMesh& coarse) {
        std::vector<CoarseColors> colors;
        // All parts are judged before the first vertex is copied, so a return of false leaves the
        // vertex arrays as they were.
        for (std::size_t part = 0; part < coarse.triangles.size(); ++part) {
            colors.push_back(
                MeanColors(vertices_, colors_, triangles_[part], coarse.triangles[part]));
            if (colors.back().isPatternLost) return false;
            coarse.error = std::max(coarse.error, colors.back().lostDetail);
        }
        for (std::size_t part = 0; part < coarse.triangles.size(); ++part) {
            // Starts anew for each part, so a vertex shared by two parts can get a different
            // colour in each.
            std::map<std::uint32_t, std::uint32_t> copies;
            for (const auto& [vertex, color] : colors[part].changed) {
                copies[vertex] = CopyVertex(vertex);
                // The copy was just appended with its old colour, so the last entry is the one to
                // change. The vertex itself keeps its colour for the fine triangles.
                colors_.back() = color;
            }
            for (std::uint32_t& corner : coarse.triangles[part]) {
                if (copies.contains(corner)) corner = copies[corner];
            }
        }
        return true;
    }

    /// Returns the index of the copy.
    std::uint32_t CopyVertex(std::uint32_t vertex) {
        const auto copy = [vertex](auto&... arrays) { (arrays.push_back(arrays[vertex]), ...); };
        // These arrays have an entry for every vertex even where the file gave none, so the index
        // fits them all. The weights stay empty without a skin and must be left alone then.
        copy(vertices_, normals_, uv_, uv2_, colors_);
        if (skin_ >= 0) copy(weights_);
        return static_cast<std::uint32_t>(vertices_.size() - 1);
    }

    void AddBindPoses(std::string& bytes) const {
        if (skin_ < 0) {
            AddBytes(bytes, std::uint16_t{0});
            return;
        }
        const tinygltf::Skin& skin = file_.At(file_.Content().skins, skin_, "skin");
        // A vertex stores its bones as bytes, which reach from 0 to 255.
        if (skin.joints.size() > 256) file_.Fail("has a skin with more than 256 joints");
        const std::vector<float> numbers = file_.Numbers(skin.inverseBindMatrices, 16);
        if (numbers.size() != skin.joints.size() * 16) {
            file_.Fail("has a skin with other joints than matrices");
        }
        AddBytes(bytes, static_cast<std::uint16_t>(skin.joints.size()));
        // The matrices are stored by columns, and mirroring both spaces negates the x row and the
        // x column. Number 0 lies in both and keeps its sign; 1, 4 and 12, the shift along x,
        // change theirs.
        for (std::size_t i = 0; i < numbers.size(); ++i) {
            // What leads from or to x, but not both.
            const bool changesSides = (i % 4 == 0) != (i % 16 < 4);
            AddBytes(bytes, changesSides ? -numbers[i] : numbers[i]);
        }
    }

    // Only a reference, so the file must outlive the reader.
    const GltfFile& file_;
    int skin_;
    std::uint32_t arrays_ = 0;
    std::vector<glm::vec3> vertices_, normals_;
    std::vector<glm::vec2> uv_, uv2_;
    std::vector<glm::u8vec4> colors_;
    std::vector<BoneWeight> weights_;
    TriangleLists triangles_;
};

}  // namespace

std::string MeshBytes(const GltfFile& file, const tinygltf::Mesh& mesh, int skin) {
    MeshReader reader(file, skin);
    for (const tinygltf::Primitive& part : mesh.primitives) reader.Add(part);
    return reader.Bytes();
}

}  // namespace game::pack
