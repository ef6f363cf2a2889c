#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/frame/DrawView.h"
#include "engine/draw/frame/DynamicGeometry.h"
#include "engine/draw/frame/ViewUniforms.h"

namespace engine {

class Material;
class Mesh;
class Renderer;
class ShaderProgram;
class Texture;
struct Bounds;

/// What one view shows. The renderers inside it add their meshes; these are sorted, and those
/// with the same mesh and materials of equal content are drawn by one instanced call.
class DrawList {
public:
    using View = DrawView;
    /// What was sent to the graphics processor.
    struct Counts {
        int calls = 0;
        int triangles = 0;
    };

    // Sorting orders beyond these count as the nearest of them.
    static constexpr int kLowestOrder = -(1 << 15);
    static constexpr int kHighestOrder = (1 << 15) - 1;

    /// Where things stand in the order of drawing.
    struct Place {
        int sortingOrder = 0;
        float distance = 0;  // along the view
        int queue = -1;      // the material's own
    };
    /// Draws things that have no renderer. While no camera is the current one, the view is the
    /// whole window in front of what all cameras saw, and its points are pixels.
    using Source = void (*)(DrawList&);
    static void AddSource(Source source);

    void Start(const View& view);
    const View& GetView() const { return view_; }
    void AddSky(Material& material);
    /// Everything that is active, on the view's layers and touched by the view.
    void AddRenderers();
    void AddSources();
    bool Empty() const { return items_.empty(); }

    // For renderers, from inside `Renderer::Draw`, and for sources.
    /// For what is added from now on. Renderers have theirs.
    void SetPlace(const Place& place) { place_ = place; }
    /// Without a material nothing is drawn. A mesh
    /// with bones comes with the place of its first one.
    void Add(Mesh& mesh, std::size_t part, Material* material, const Matrix4& toWorld,
             int firstBone = -1) {
        AddPasses(mesh, part, material, toWorld, firstBone, nullptr);
    }
    /// With this texture in place of the material's main one.
    void Add(Mesh& mesh, std::size_t part, Material* material, const Matrix4& toWorld,
             Texture* texture) {
        AddPasses(mesh, part, material, toWorld, -1, texture);
    }
    /// For triangles that are built in world space for this view. All with one additive material
    /// and sorting order share a call, since their order does not show. Empty without a material.
    std::optional<DynamicGeometry::Writer> AddDynamic(Material* material);
    /// From the mesh, in its pose of rest, into the world.
    void AddBone(const Matrix4& toWorld);
    int BoneCount() const { return static_cast<int>(boneRows_.size() / 3); }

    /// Into the target that is bound. `afterSky` runs between the opaque and the transparent
    /// things.
    void Draw(std::function<void()> afterSky = {});

    /// Since the last call.
    static Counts TakeCounts();
    /// Sends all calls, but with no triangles in them: what remains is the main processor's work.
    /// For benchmarks.
    static void SetEmpty(bool on);
    /// While it is on, `AddRenderers` also adds every renderer that exists, shrunk to a point, in
    /// each way that it may be drawn later. See `Drawing::WarmUp`.
    static void SetWarmingUp(bool on);

private:
    /// What items must have in common to share a call.
    struct Call {
        Mesh* mesh;
        std::size_t part;
        ShaderProgram* program;
        std::uint64_t materialKey;
        Texture* texture;  // null for the material's
        Texture* lightmap;
        bool isCoarse;
        bool isMirrored;
        bool isTwoSided;

        friend bool operator==(const Call&, const Call&) = default;
    };
    /// What the graphics processor gets for each item; shaders/include/Transform.glsl names it.
    struct Instance {
        std::array<Vector4, 3> rows;  // of the matrix into the world
        Vector4 values;
        Vector4 lightmapPlace;
        std::array<Vector4, 2> materialValues;
    };
    struct Item {
        Call call;
        Material* material;
        Instance instance;
    };
    /// Where an item stands in the order of drawing.
    struct Key {
        std::uint64_t first;
        std::uint64_t second;
        std::uint32_t third;
        std::uint32_t item;

        friend auto operator<=>(const Key&, const Key&) = default;
    };
    /// Of the renderer that adds now.
    struct Surface {
        Texture* lightmap = nullptr;
        Vector4 lightmapPlace{1, 1, 0, 0};
        unsigned lights = 0;
        bool receivesShadows = true;
        bool isTwoSided = false;
        float allowedError = -1;  // of a coarse mesh, in world units
    };

    bool Takes(const Renderer& renderer) const;
    Surface SurfaceOf(const Renderer& renderer) const;
    float AllowedError(const Bounds& bounds) const;
    void AddForWarmUp(const Renderer& renderer);
    void AddPasses(Mesh& mesh, std::size_t part, Material* material, const Matrix4& toWorld,
                   int firstBone, Texture* texture);
    unsigned VariantOf(const Call& call, bool isSkinned, bool hasMainTexture) const;
    Key KeyOf(const Call& call, int queue, std::size_t pass) const;
    void SendInstances();
    void SendBones();
    static void DrawCall(const Call& call, std::size_t first, std::size_t count);

    View view_;
    ViewUniforms uniforms_;
    unsigned viewVariant_ = 0;
    float errorPerDistance_ = 0;
    std::vector<Item> items_;
    std::vector<Key> order_;
    std::vector<Instance> instances_;
    std::vector<Vector4> boneRows_;
    DynamicGeometry dynamic_;
    // Of what is added now.
    Place place_;
    Surface surface_;
};

}  // namespace engine
