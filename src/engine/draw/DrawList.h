#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/DynamicGeometry.h"

namespace engine {

class Material;
class Mesh;
class ShaderProgram;
class Texture;

/// What one picture shows. The renderers inside it add their meshes; these are sorted and drawn
/// with as few calls and changes as can be, equal ones together.
class DrawList {
public:
    struct View {
        Matrix4 worldToClip{1};
        Vector3 eye{0};
        Vector3 forward = kForward;
        unsigned layers = ~0u;
    };
    /// What was sent to the graphics processor.
    struct Counts {
        int calls = 0;
        int triangles = 0;
    };

    /// Where things stand in the order of drawing.
    struct Place {
        int sortingOrder = 0;
        float distance = 0;  // along the view
        int queue = -1;      // the material's own
    };
    /// Draws things that have no renderer. While no camera is the current one, the picture is the
    /// whole window in front of what all cameras saw, and its points are pixels.
    using Source = void (*)(DrawList&);
    static void AddSource(Source source);

    void Start(const View& view);
    const View& GetView() const { return view_; }
    void AddSky(Material& material);
    /// Everything that is active, on the view's layers and touched by the picture.
    void AddRenderers();
    void AddSources();

    // For renderers, from inside `Renderer::Draw`, and for sources.
    /// For what is added from now on. Renderers have theirs.
    void SetPlace(const Place& place) { place_ = place; }
    /// Without a material nothing is drawn. The matrix must last until the list is drawn. A mesh
    /// with bones comes with the place of its first one.
    void Add(Mesh& mesh, std::size_t part, Material* material, const Matrix4& toWorld,
             int firstBone = -1);
    /// With this texture in place of the material's main one.
    void Add(Mesh& mesh, std::size_t part, Material* material, const Matrix4& toWorld,
             Texture* texture);
    /// For triangles that are built in world space for this picture. All with one additive material
    /// and sorting order share a call, since their order does not show. Empty without a material.
    std::optional<DynamicGeometry::Writer> AddDynamic(Material* material);
    /// From the mesh, in its pose of rest, into the world.
    void AddBone(const Matrix4& toWorld);
    int BoneCount() const { return static_cast<int>(boneRows_.size() / 3); }

    /// Into the target that is bound. `afterSky` runs before the first transparent thing; it may
    /// set shader values, but not draw.
    void Draw(std::function<void()> afterSky = nullptr);

    /// Since the last call.
    static Counts TakeCounts();
    /// Sends all calls, but with no triangles in them: what remains is the main processor's work.
    /// For benchmarks.
    static void SetEmpty(bool on);

private:
    struct Item {
        Mesh* mesh;
        std::size_t part;
        Material* material;
        Texture* texture;  // null for the material's
        ShaderProgram* program;
        const Matrix4* toWorld;
        int firstBone;
        bool isMirrored;
    };
    /// Where an item stands in the order of drawing.
    struct Key {
        std::uint64_t first;
        std::uint64_t second;
        std::uint32_t item;
    };
    /// What the graphics processor gets for each item.
    struct Instance {
        Vector4 rows[3];  // of the matrix into the world
        Vector4 values;
    };

    static bool IsSameCall(const Item& a, const Item& b);
    void SendInstances();
    void SendBones();
    void SendView() const;
    static void DrawCall(const Item& item, std::size_t first, std::size_t count);

    View view_;
    std::vector<Item> items_;
    std::vector<Key> order_;
    std::vector<Instance> instances_;
    std::vector<Vector4> boneRows_;
    DynamicGeometry dynamic_;
    Place place_;  // of what is added now
};

}  // namespace engine
