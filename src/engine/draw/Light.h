#pragma once

#include <string>

#include "engine/base/Math.h"
#include "engine/draw/Material.h"
#include "engine/scene/Component.h"

namespace engine {

enum class LightKind { Spot = 0, Directional = 1, Point = 2, Area = 3 };
enum class LightShadows { None = 0, Hard = 1, Soft = 2 };

class Light final : public Component {
public:
    LightKind kind = LightKind::Point;
    Color color{1, 1, 1, 1};
    float intensity = 1;
    float range = 10;
    float spotAngle = 30;
    LightShadows shadows = LightShadows::None;
    float shadowStrength = 1;
    float shadowBias = 0.05f;
    unsigned cullingMask = ~0u;
};

enum class FogMode { Linear = 1, Exponential = 2, ExponentialSquared = 3 };
enum class AmbientMode { Sky = 0, Trilight = 1, Flat = 3 };

/// What lights and veils the whole scene.
struct RenderSettings {
    static RenderSettings& Current();

    bool fog = false;
    FogMode fogMode = FogMode::ExponentialSquared;
    Color fogColor{0.5f, 0.5f, 0.5f, 1};
    float fogDensity = 0.01f;
    float fogStart = 0;
    float fogEnd = 300;

    AmbientMode ambientMode = AmbientMode::Trilight;
    Color ambientLight{0.2f, 0.2f, 0.2f, 1};  // also the sky colour of the three
    Color ambientEquator{0.11f, 0.13f, 0.13f, 1};
    Color ambientGround{0.05f, 0.04f, 0.04f, 1};
    float ambientIntensity = 1;

    Handle<Material> sky;
    std::vector<Handle<Texture>> lightmaps;
};

}  // namespace engine
