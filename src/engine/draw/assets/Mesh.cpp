#include "engine/draw/assets/Mesh.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <numbers>
#include <utility>

#include "engine/base/Log.h"
#include "engine/draw/assets/VertexLayout.h"
#include "engine/post/Graphics.h"

namespace engine {

namespace {

/// The first so many bits of a whole number that stands for -1 to 1, or 0 to 1.
std::uint32_t Bits(float value, int count, bool isSigned) {
    const float most = static_cast<float>((1 << (isSigned ? count - 1 : count)) - 1);
    const long whole = std::lround(std::clamp(value, isSigned ? -1.0f : 0.0f, 1.0f) * most);
    return static_cast<std::uint32_t>(whole) & ((1u << count) - 1);
}

std::uint32_t PackDirection(const Vector4& direction) {
    return Bits(direction.x, 10, true) | Bits(direction.y, 10, true) << 10 |
           Bits(direction.z, 10, true) << 20 | Bits(direction.w, 2, true) << 30;
}

std::uint32_t PackBytes(float x, float y, float z, float w) {
    return Bits(x, 8, false) | Bits(y, 8, false) << 8 | Bits(z, 8, false) << 16 |
           Bits(w, 8, false) << 24;
}

// On their way to the graphics memory.
std::vector<std::uint8_t>& Bytes() {
    static auto& bytes = *new std::vector<std::uint8_t>;
    return bytes;
}

/// Appends the values as `pack` gives them, and tells where they start.
template <class T, class F>
std::size_t Append(const std::vector<T>& values, const F& pack) {
    const std::size_t start = Bytes().size();
    Bytes().resize(start + values.size() * sizeof(pack(values[0])));
    std::uint8_t* to = Bytes().data() + start;
    for (const T& value : values) {
        const auto packed = pack(value);
        std::memcpy(to, &packed, sizeof(packed));
        to += sizeof(packed);
    }
    return start;
}

/// Into the buffer that is bound.
void Send(GLenum target) {
    glBufferData(target, static_cast<GLsizeiptr>(Bytes().size()), Bytes().data(), GL_DYNAMIC_DRAW);
    Bytes().clear();
}

/// In the vertex array that is bound. Each draw call brings the buffer with them.
void AddInstanceValues() {
    for (unsigned i = 0; i < VertexLayout::kInstanceCount; ++i) {
        const unsigned location = VertexLayout::kInstance + i;
        glEnableVertexAttribArray(location);
        glVertexAttribDivisor(location, 1);
        if (!Graphics::Features().vertexBindings) continue;
        glVertexAttribFormat(location, 4, GL_FLOAT, GL_FALSE, i * sizeof(Vector4));
        glVertexAttribBinding(location, VertexLayout::kInstance);
    }
}

}  // namespace

Bounds Bounds::Around(std::span<const Vector3> points) {
    if (points.empty()) return {};
    Vector3 min = points[0];
    Vector3 max = points[0];
    for (const Vector3& point : points) {
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    return Around(min, max);
}

void Bounds::Include(const Bounds& other) {
    *this = Around(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
}

bool Bounds::Intersects(const Bounds& other) const {
    const Vector3 distance = glm::abs(center - other.center);
    const Vector3 reach = extents + other.extents;
    return distance.x <= reach.x && distance.y <= reach.y && distance.z <= reach.z;
}

Bounds Bounds::Transformed(const Matrix4& matrix) const {
    const Vector3 reach = glm::abs(Vector3(matrix[0])) * extents.x +
                          glm::abs(Vector3(matrix[1])) * extents.y +
                          glm::abs(Vector3(matrix[2])) * extents.z;
    return {Vector3(matrix * Vector4(center, 1)), reach};
}

std::array<Vector3, 8> Bounds::Corners() const {
    std::array<Vector3, 8> corners;
    for (unsigned i = 0; i < 8; ++i) {
        corners[i] = center + extents * Vector3(i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1);
    }
    return corners;
}

Mesh& Mesh::Square() {
    static Handle<Mesh> made;
    if (Mesh* square = made.get()) return *square;
    Mesh& square = Make<Mesh>("Square");
    square.vertices = {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}};
    square.normals.assign(4, -kForward);
    square.uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    square.triangles = {{0, 1, 2, 0, 2, 3}};
    square.Apply();
    made = &square;
    return square;
}

Mesh& Mesh::Sphere() {
    static Handle<Mesh> made;
    if (Mesh* sphere = made.get()) return *sphere;
    constexpr unsigned kAround = 24;
    constexpr unsigned kUpwards = 12;
    Mesh& sphere = Make<Mesh>("Sphere");
    for (unsigned j = 0; j <= kUpwards; ++j) {
        for (unsigned i = 0; i <= kAround; ++i) {
            const Vector2 uv(static_cast<float>(i) / kAround, static_cast<float>(j) / kUpwards);
            const float turn = uv.x * 2 * std::numbers::pi_v<float>;
            const float rise = uv.y * std::numbers::pi_v<float>;
            sphere.normals.emplace_back(std::sin(rise) * std::cos(turn), -std::cos(rise),
                                        std::sin(rise) * std::sin(turn));
            sphere.vertices.push_back(sphere.normals.back() / 2.0f);
            sphere.uv.push_back(uv);
            if (i == kAround || j == kUpwards) continue;
            const unsigned here = j * (kAround + 1) + i;
            const unsigned above = here + kAround + 1;
            sphere.triangles[0].insert(sphere.triangles[0].end(),
                                       {here, above, here + 1, here + 1, above, above + 1});
        }
    }
    sphere.Apply();
    made = &sphere;
    return sphere;
}

void Mesh::RecalculateNormals() {
    normals.assign(vertices.size(), Vector3(0));
    for (const auto& part : triangles) {
        for (std::size_t i = 0; i + 2 < part.size(); i += 3) {
            const std::uint32_t corners[] = {part[i], part[i + 1], part[i + 2]};
            if (std::ranges::max(corners) >= vertices.size()) continue;
            const Vector3 first = vertices[corners[0]];
            // As long as the triangle is large, so that large ones count for more.
            const Vector3 normal =
                glm::cross(vertices[corners[1]] - first, vertices[corners[2]] - first);
            for (const std::uint32_t corner : corners) normals[corner] += normal;
        }
    }
    for (Vector3& normal : normals) normal = Normalized(normal);
}

void Mesh::Apply() {
    ++version_;
    bounds_ = Bounds::Around(vertices);
    CountChange();
    parts_.assign(triangles.size(), {});
    if (coarseTriangles.size() != triangles.size()) coarseTriangles.clear();
    coarseParts_.assign(coarseTriangles.size(), {});
    isStale_ = true;
}

void Mesh::Clear() {
    // Their memory stays, for meshes that are built anew in each frame.
    ForEachVertexArray([](auto& array) { array.clear(); });
    bindPoses.clear();
    coarseTriangles.clear();
    triangles.resize(1);
    triangles.front().clear();
}

void Mesh::Bind() {
    const bool isNew = !layout_;
    glBindVertexArray(layout_.Make());
    if (isNew) AddInstanceValues();
    if (isNew || isStale_) Upload();
}

void Mesh::UploadPacked() {
    const auto add = [](unsigned location, int parts, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(location);
        glVertexAttribPointer(location, parts, type, type == GL_UNSIGNED_BYTE, sizeof(PackedVertex),
                              reinterpret_cast<const void*>(offset));
    };
    add(VertexLayout::kPosition, 3, GL_FLOAT, offsetof(PackedVertex, position));
    add(VertexLayout::kColor, 4, GL_UNSIGNED_BYTE, offsetof(PackedVertex, color));
    add(VertexLayout::kUv, 2, GL_FLOAT, offsetof(PackedVertex, uv));
    add(VertexLayout::kUv2, 2, GL_FLOAT, offsetof(PackedVertex, uv2));
    for (const unsigned location :
         {VertexLayout::kNormal, VertexLayout::kTangent, VertexLayout::kUv3, VertexLayout::kBones,
          VertexLayout::kWeights}) {
        glDisableVertexAttribArray(location);
    }
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(packed.size() * sizeof(PackedVertex)),
                 packed.data(), GL_STREAM_DRAW);
}

void Mesh::UploadArrays() {
    const auto add = [&](unsigned location, const auto& values, int parts, GLenum type,
                         bool isNormalized, const auto& pack) {
        // An array of another length than the vertices is left out.
        if (values.size() != vertices.size()) return glDisableVertexAttribArray(location);
        const auto start = reinterpret_cast<const void*>(Append(values, pack));
        glEnableVertexAttribArray(location);
        glVertexAttribPointer(location, parts, type, isNormalized, 0, start);
    };
    const auto same = [](const auto& value) { return value; };
    add(VertexLayout::kPosition, vertices, 3, GL_FLOAT, false, same);
    add(VertexLayout::kNormal, normals, 4, GL_INT_2_10_10_10_REV, true,
        [](const Vector3& normal) { return PackDirection(Vector4(normal, 0)); });
    add(VertexLayout::kTangent, tangents, 4, GL_INT_2_10_10_10_REV, true, PackDirection);
    add(VertexLayout::kColor, colors, 4, GL_UNSIGNED_BYTE, true,
        [](const Color& color) { return PackBytes(color.r, color.g, color.b, color.a); });
    add(VertexLayout::kUv, uv, 2, GL_FLOAT, false, same);
    add(VertexLayout::kUv2, uv2.empty() ? uv : uv2, 2, GL_FLOAT, false, same);
    add(VertexLayout::kUv3, uv3, 2, GL_FLOAT, false, same);
    add(VertexLayout::kBones, boneWeights, 4, GL_UNSIGNED_BYTE, false,
        [](const BoneWeight& weight) { return weight.bones; });
    add(VertexLayout::kWeights, boneWeights, 4, GL_UNSIGNED_BYTE, true,
        [](const BoneWeight& weight) {
            const auto& [x, y, z, w] = weight.weights;
            return PackBytes(x, y, z, w);
        });
    Send(GL_ARRAY_BUFFER);
}

void Mesh::AppendIndexes(const std::vector<std::vector<std::uint32_t>>& lists,
                         std::size_t vertexCount, std::vector<Part>& parts) {
    parts.clear();
    for (const auto& list : lists) {
        if (!list.empty() && std::ranges::max(list) >= vertexCount) {
            Log::Error("a triangle refers to a vertex that does not exist", this);
            parts.emplace_back();
            continue;
        }
        const std::size_t start =
            hasWideIndexes_
                ? Append(list, [](std::uint32_t i) { return i; })
                : Append(list, [](std::uint32_t i) { return static_cast<std::uint16_t>(i); });
        parts.push_back({start, static_cast<int>(list.size())});
    }
}

void Mesh::Upload() {
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_.Make());
    packed.empty() ? UploadArrays() : UploadPacked();

    const std::size_t count = packed.empty() ? vertices.size() : packed.size();
    hasWideIndexes_ = count > 0x10000;
    AppendIndexes(triangles, count, parts_);
    AppendIndexes(coarseTriangles, count, coarseParts_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_.Make());
    Send(GL_ELEMENT_ARRAY_BUFFER);

    isStale_ = false;
}

}  // namespace engine
