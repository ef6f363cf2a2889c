#pragma once

#include "engine/draw/assets/GlName.h"
#include "engine/draw/frame/DrawList.h"

namespace engine {

class Light;

/// The depth of the scene as the sun sees it, in a square round the focus of a view. There is one,
/// which each camera fills anew just before it draws its scene.
class ShadowMap {
public:
    /// Null when the view has no shadows: the quality or the sun has none, or nothing casts one.
    static const ShadowMap* Render(const DrawView& view);

    /// To texture coordinates and depth, 0 to 1.
    const Matrix4& WorldToMap() const { return worldToMap_; }
    /// `view.shadow` of the shaders.
    const Vector4& Parameters() const { return parameters_; }
    void Bind(int unit) const;

private:
    bool Draw(DrawView view, const Light& sun);
    void BindTarget();

    DrawList casters_;
    Matrix4 worldToMap_{1};
    Vector4 parameters_{0};
    GlName texture_{GlName::Kind::Texture};
    GlName framebuffer_{GlName::Kind::Framebuffer};
};

}  // namespace engine
