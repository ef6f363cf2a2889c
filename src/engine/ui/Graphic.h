#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/draw/assets/Texture.h"
#include "engine/input/PointerTarget.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/VertexBuilder.h"

namespace engine {

class Canvas;

/// A widget that one can see; an object has one at most. Those that share texture and material cost
/// one draw call together, unless one of another kind lies between them.
class Graphic : public PointerTarget {
public:
    /// Floats, stored as they are.
    const engine::Color& Color() const { return color_; }
    void SetColor(const engine::Color& color);
    /// A factor beside the colour, from 0 to 1: controls show their state with it, cross-fades use
    /// its alpha.
    const engine::Color& Tint() const { return tint_; }
    void SetTint(const engine::Color& tint);
    float FadeAlpha() const { return tint_.a; }
    void SetFadeAlpha(float alpha) { SetTint({tint_.r, tint_.g, tint_.b, alpha}); }
    /// Draws nothing then. Unlike `enabled` it may change while other widgets are drawn anew.
    void SetHidden(bool hidden);
    /// None is the default one.
    Material* GetMaterial() const { return material_.get(); }
    void SetMaterial(Material* material);
    /// Whether pointers can hit it.
    bool takesPointer = true;

    RectTransform& Rectangle() const;
    /// The topmost canvas above; null when there is none.
    const Canvas* RootCanvas() const;
    virtual Texture* MainTexture() const { return nullptr; }
    /// What it would take by itself: 0 is the width, 1 the height.
    virtual float NativeSize([[maybe_unused]] int direction) const { return 0; }

    /// The box around what it drew last, in its own space; empty when that was nothing.
    engine::Rect Drawn() const;

    /// Whether it is moved to whole pixels, which letters need to be crisp.
    virtual bool IsSharp() const { return false; }

    /// The mesh, or only the material, is made anew before the next frame.
    virtual void SetVerticesDirty() { verticesDirty_ = true; }
    void SetMaterialDirty() { materialDirty_ = true; }

    bool Contains(Vector2 screenPoint) const override;
    std::optional<Vector2> Middle() const override;
    int Order() const override;
    float Distance() const override;

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    friend class CanvasDrawer;
    virtual void PopulateMesh(VertexBuilder& builder) = 0;

private:
    const Canvas* NearestCanvas() const;
    /// Whether nothing above keeps pointers away from that point.
    bool IsReachable(Vector2 screenPoint, Camera* camera) const;
    void Rebuild();

    engine::Color color_;
    engine::Color tint_;
    Handle<Material> material_;
    bool isHidden_ = false;
    bool verticesDirty_ = true;
    bool materialDirty_ = true;
    // As it is drawn, in its own space.
    std::vector<PackedVertex> vertices_;
    std::vector<std::uint32_t> triangles_;
    Bounds bounds_;
};

}  // namespace engine
