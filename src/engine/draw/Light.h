#pragma once

#include <span>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace engine {

enum class LightKind { Spot = 0, Directional = 1, Point = 2, Area = 3 };
enum class LightShadows { None = 0, Hard = 1, Soft = 2 };

/// The strongest directional light is the sun of a view, and the only one with shadows. Of the
/// point and spot lights, the four nearest to the focus of `RenderSettings` are drawn. Area lights
/// exist only in lightmaps.
class Light final : public Component {
public:
    /// The active ones.
    static std::span<const Light* const> All();
    /// The one that lights these layers, or else the baked sun; null when there is neither.
    static const Light* Sun(unsigned layers);

    LightKind kind = LightKind::Point;
    Color color{1, 1, 1, 1};
    float intensity = 1;
    float range = 10;
    float spotAngle = 30;  // degrees across the cone
    LightShadows shadows = LightShadows::None;
    float shadowStrength = 1;
    float shadowBias = 0.05f;  // world units along the normal
    unsigned cullingMask = ~0u;

    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace engine
