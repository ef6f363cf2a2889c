#pragma once

#include <array>

#include "engine/base/Math.h"

namespace engine {

class Light;
struct Bounds;
struct DrawView;

/// What all shaders of one view share: the camera, the sun, the ambient light, the fog, and the
/// four point and spot lights that are nearest to the view's focus.
class ViewUniforms {
public:
    static constexpr int kMaxLights = 4;

    void Gather(const DrawView& view);
    /// Bit i is set when light i shines on that layer and reaches the bounds.
    unsigned LightsOn(int layer, const Bounds& bounds) const;
    /// Binds them for the next draw calls.
    void Send() const;

private:
    struct LocalLight {
        Vector4 place;
        Vector4 light;
        Vector4 cone;
    };
    /// The block `View` of shaders/include/View.glsl, byte by byte.
    struct Block {
        Matrix4 worldToClip;
        Matrix4 clipToWorld;
        Matrix4 worldToShadow;
        Vector3 eye;
        float time;
        Vector4 sunWay;
        Vector4 sunLight;
        Vector4 skyLight;
        Vector4 sideLight;
        Vector4 groundLight;
        Vector4 fogColor;
        Vector4 fogShape;
        Vector4 shadow;
        std::array<LocalLight, kMaxLights> lights;
    };

    void GatherSun(unsigned layers);
    void GatherFog();
    void GatherLocalLights(const DrawView& view);
    void AddLocalLight(const Light& light, float fade);

    Block block_{};
    int lightCount_ = 0;
    std::array<unsigned, kMaxLights> lightLayers_{};
};

}  // namespace engine
