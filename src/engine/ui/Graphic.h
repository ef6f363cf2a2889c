#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/Material.h"
#include "engine/input/PointerTarget.h"
#include "engine/ui/RectTransform.h"

namespace engine {

struct Color32 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;
};

struct UiVertex {
    Vector3 position{0};
    Vector3 normal{0, 0, -1};
    Vector4 tangent{1, 0, 0, -1};
    Color32 color;
    Vector2 uv0{0}, uv1{0}, uv2{0}, uv3{0};
};

/// The points and triangles of one widget while it is drawn anew.
class VertexBuilder {
public:
    std::vector<UiVertex> vertices;
    std::vector<std::uint32_t> triangles;

    void Clear();
    /// Corners in the order lower left, upper left, upper right, lower right.
    void AddQuad(const Rect& rect, const Rect& uv, Color32 color);
    void AddQuad(const UiVertex (&corners)[4]);
};

/// A widget that one can see. Those that share texture and material and do not overlap others cost
/// one draw call together.
class Graphic : public PointerTarget {
public:
    /// Floats, stored as they are.
    engine::Color Color() const { return color_; }
    void SetColor(const engine::Color& color);
    /// A factor on the colour's alpha, beside it; for cross-fades.
    float FadeAlpha() const { return fadeAlpha_; }
    void SetFadeAlpha(float alpha);
    /// None is the default one.
    Material* GetMaterial() const { return material_.get(); }
    void SetMaterial(Material* material);
    /// Whether pointers can hit it.
    bool takesPointer = true;

    RectTransform& Rectangle() const;
    virtual Texture* MainTexture() const { return nullptr; }

    /// The mesh, or only the material, is made anew before the next picture.
    virtual void SetVerticesDirty();
    void SetMaterialDirty();

    bool Contains(Vector2 screenPoint) const override;
    Vector2 Middle() const override;
    int Order() const override;

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    friend class CanvasDrawer;
    virtual void PopulateMesh(VertexBuilder& builder) = 0;

private:
    engine::Color color_;
    float fadeAlpha_ = 1;
    Handle<Material> material_;
    bool verticesDirty_ = true;
};

/// Changes the finished mesh of the graphic on its object; several work in the order of adding.
class MeshEffect : public Component {
public:
    virtual void ModifyMesh(VertexBuilder& builder) = 0;

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    void Changed();
};

class DropShadow : public MeshEffect {
public:
    Vector2 Distance() const { return distance_; }
    void SetDistance(Vector2 distance);
    engine::Color Color() const { return color_; }
    void SetColor(const engine::Color& color);

    void ModifyMesh(VertexBuilder& builder) override;

protected:
    Vector2 distance_{1, -1};
    engine::Color color_{0, 0, 0, 0.5f};
};

class Outline final : public DropShadow {
public:
    void ModifyMesh(VertexBuilder& builder) override;
};

/// Asked before a pointer hits the graphics of its object and below.
class PointerFilter {
public:
    virtual bool LetsThrough(Vector2 screenPoint) const = 0;

protected:
    ~PointerFilter() = default;
};

}  // namespace engine
