#pragma once

#include <vector>

#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/scene/Component.h"

namespace engine {

enum class ShadowCasting { Off = 0, On = 1, TwoSided = 2, ShadowsOnly = 3 };

/// Makes a scene object visible. Every kind of thing that cameras draw derives from it.
class Renderer : public Component {
public:
    /// What all renderers with these materials share.
    const std::vector<Handle<Material>>& SharedMaterials() const { return materials_; }
    void SetSharedMaterials(std::vector<Handle<Material>> materials);
    Material* SharedMaterial() const;
    void SetSharedMaterial(Material* material);

    /// This renderer's own: the first call copies what was shared.
    const std::vector<Handle<Material>>& OwnMaterials();
    Material* OwnMaterial();

    /// The box around it in the world.
    virtual Bounds WorldBounds() const = 0;
    /// Whether a camera saw it in the last frame.
    bool IsVisible() const { return visible_; }

    int SortingOrder() const { return sortingOrder_; }
    void SetSortingOrder(int order) { sortingOrder_ = order; }

    ShadowCasting shadowCasting = ShadowCasting::On;
    bool receiveShadows = true;
    int lightmapIndex = -1;
    Vector4 lightmapScaleOffset{1, 1, 0, 0};

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

protected:
    friend class DrawList;

    /// Adds what there is to draw now.
    virtual void Draw(class DrawList& list) = 0;

private:
    std::vector<Handle<Material>> materials_;
    bool own_ = false;  // the materials are copies that go with this renderer
    bool visible_ = false;
    int sortingOrder_ = 0;
};

/// The mesh that the renderer on the same object draws.
class MeshFilter final : public Component {
public:
    Handle<Mesh> mesh;
};

class MeshRenderer final : public Renderer {
public:
    Bounds WorldBounds() const override;

protected:
    void Draw(DrawList& list) override;
};

/// A mesh that bones move. The bones are transforms, in the order of the mesh's bind poses.
class SkinnedMeshRenderer final : public Renderer {
public:
    Handle<Mesh> mesh;
    std::vector<Handle<Transform>> bones;
    Handle<Transform> rootBone;

    Bounds WorldBounds() const override;
    /// The mesh as it stands now, in the space of this object.
    void BakeMesh(Mesh& into) const;

protected:
    void Draw(DrawList& list) override;
};

}  // namespace engine
