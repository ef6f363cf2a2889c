#pragma once

#include <cstddef>
#include <vector>

#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/scene/Component.h"

namespace engine {

class DrawList;

enum class ShadowCasting { Off = 0, On = 1, TwoSided = 2, ShadowsOnly = 3 };

/// Makes a scene object visible. Every kind of thing that cameras draw derives from it. One that
/// overrides the hooks calls these.
///
/// When a camera first sees it, and when none does any more, `OnBecameVisible` and
/// `OnBecameInvisible` of all components of its object run after the drawing.
class Renderer : public Component {
public:
    Renderer();
    ~Renderer() override;

    /// What all renderers with these materials share, one for each part of the mesh.
    const std::vector<Handle<Material>>& SharedMaterials() const { return materials_; }
    void SetSharedMaterials(std::vector<Handle<Material>> materials);
    Material* SharedMaterial() const;
    void SetSharedMaterial(Material* material);

    /// This renderer's own: the first call copies what was shared. The copies go with it.
    const std::vector<Handle<Material>>& OwnMaterials();
    Material* OwnMaterial();

    /// The box around it in the world.
    virtual Bounds WorldBounds() const = 0;
    /// Null for one that builds its triangles in each frame.
    virtual Mesh* GetMesh() const { return nullptr; }
    /// Whether a camera saw it in the last frame.
    bool IsVisible() const { return isVisible_; }
    /// Calls the hooks of those that came into sight or went out of it. Once per frame.
    static void TellVisibility();

    /// Among transparent things the higher order is drawn later, whatever the distance.
    int SortingOrder() const { return sortingOrder_; }
    void SetSortingOrder(int order) { sortingOrder_ = order; }

    ShadowCasting shadowCasting = ShadowCasting::On;
    bool receiveShadows = true;
    /// Into the lightmaps of `RenderSettings`, and the rectangle in that one: scale, then offset.
    int lightmapIndex = -1;
    Vector4 lightmapScaleOffset{1, 1, 0, 0};
    /// Null while the index has no texture: then it is lit like a thing that moves.
    Texture* Lightmap() const;

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    friend class DrawList;

    /// Adds what there is to draw now.
    virtual void Draw(DrawList& list) = 0;
    /// Each part of the mesh with its material; further materials go over the last part.
    void AddParts(DrawList& list, Mesh* mesh, int firstBone = -1) const;

private:
    /// Destroys the own copies that nobody else has.
    void LetGo();

    static inline std::vector<Renderer*>& all_ = *new std::vector<Renderer*>;  // of templates too
    static inline std::vector<Renderer*> active_;

    std::vector<Handle<Material>> materials_;
    std::size_t placeInAll_;
    std::size_t place_ = 0;  // among the active ones
    bool isSeen_ = false;    // in this frame, so far
    bool isVisible_ = false;
    bool isTold_ = false;  // what the hooks know
    int sortingOrder_ = 0;
};

}  // namespace engine
