#pragma once

#include <optional>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/Texture.h"

namespace engine {

class Light;
class Transform;

enum class FogMode { Linear = 1, Exponential = 2, ExponentialSquared = 3 };
enum class AmbientMode { Sky = 0, Trilight = 1, Flat = 3 };

/// Where linear fog begins and ends, and how dense the others are.
struct FogRange {
    float start = 0;
    float end = 0;
    float density = 0;
};

/// What lights and veils the whole scene.
///
/// Colours are gamma-encoded like those of image files, in which half the number is far less than
/// half the light. The shaders turn them into light where they add up sun and sky, which keeps the
/// shaded sides of things full of colour, and back again; all mixing of finished colours (fog,
/// glass, effects) is done as painters and widgets expect it.
struct RenderSettings {
    static RenderSettings& Current();

    bool fog = false;
    FogMode fogMode = FogMode::ExponentialSquared;
    Color fogColor{0.5f, 0.5f, 0.5f, 1};
    float fogDensity = 0.01f;
    float fogStart = 0;
    float fogEnd = 300;
    /// Lies over the three above while a post effect gives a range of its own.
    std::optional<FogRange> fogOverlay;
    FogRange CurrentFogRange() const {
        return fogOverlay.value_or(FogRange{fogStart, fogEnd, fogDensity});
    }

    AmbientMode ambientMode = AmbientMode::Trilight;
    Color ambientLight{0.2f, 0.2f, 0.2f, 1};  // also the sky colour of the three
    Color ambientEquator{0.11f, 0.13f, 0.13f, 1};
    Color ambientGround{0.05f, 0.04f, 0.04f, 1};
    float ambientIntensity = 1;

    Handle<Material> sky;
    /// Middle grey leaves a surface's colour as it is. A renderer that has one takes neither the
    /// sun nor the ambient light, and casts no shadow.
    std::vector<Handle<Texture>> lightmaps;
    /// The sun that is baked into the lightmaps. While no directional light is enabled it still
    /// gives the direction of shadows, and lights what has no lightmap.
    Handle<Light> bakedSun;
    /// The player: the shadow map lies round it, and the nearest lights are those nearest to it.
    /// Empty stands for a point before the camera.
    Handle<Transform> focus;
};

}  // namespace engine
