#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace engine {

enum class LightKind { Spot = 0, Directional = 1, Point = 2, Area = 3 };
enum class LightShadows { None = 0, Hard = 1, Soft = 2 };

/// The strongest directional light is the sun of a picture; no others are drawn.
class Light final : public Component {
public:
    /// The one that lights these layers; null when none does.
    static const Light* Sun(unsigned layers);

    LightKind kind = LightKind::Point;
    Color color{1, 1, 1, 1};
    float intensity = 1;
    float range = 10;
    float spotAngle = 30;
    LightShadows shadows = LightShadows::None;
    float shadowStrength = 1;
    float shadowBias = 0.05f;
    unsigned cullingMask = ~0u;

    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace engine
