#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/base/Math.h"

namespace engine {

struct Bounds {
    Vector3 center{0};
    Vector3 extents{0};  // half the size

    Vector3 Min() const { return center - extents; }
    Vector3 Max() const { return center + extents; }
    static Bounds Around(Vector3 min, Vector3 max) {
        return {(min + max) / 2.0f, (max - min) / 2.0f};
    }
    void Include(const Bounds& other);
    bool Intersects(const Bounds& other) const;
    /// The box around this one after a transformation.
    Bounds Transformed(const Matrix4& matrix) const;
};

/// Which bones move a vertex, and how much; the weights sum up to 1.
struct BoneWeight {
    std::array<std::uint8_t, 4> bones{};
    std::array<float, 4> weights{1, 0, 0, 0};
};

/// Points and triangles, loaded or built at run time. Triangles are clockwise from the front. Fill
/// the arrays, then `Apply`; arrays other than the vertices may be empty.
class Mesh final : public Asset {
public:
    Mesh() = default;
    ~Mesh() override;

    std::vector<Vector3> vertices;
    std::vector<Vector3> normals;
    std::vector<Vector4> tangents;
    std::vector<Vector2> uv;
    std::vector<Vector2> uv2;  // of the lightmap
    std::vector<Vector2> uv3;
    std::vector<Color> colors;
    std::vector<BoneWeight> boneWeights;
    std::vector<Matrix4> bindPoses;
    /// Vertex indexes, three for each triangle, a list for each material.
    std::vector<std::vector<std::uint32_t>> triangles{{}};

    void RecalculateNormals();
    void RecalculateBounds();
    const Bounds& GetBounds() const { return bounds_; }
    void SetBounds(const Bounds& bounds) { bounds_ = bounds; }

    /// Sends the arrays to the graphics memory with the next drawing; with `drop` they are freed
    /// then.
    void Apply(bool drop = false);
    void Clear();

private:
    friend class MeshStore;

    Bounds bounds_;
    bool stale_ = true;
    bool drop_ = false;
    struct Gpu* gpu_ = nullptr;  // owned; made and freed by the renderer
};

}  // namespace engine
