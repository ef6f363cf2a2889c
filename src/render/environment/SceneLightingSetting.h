#pragma once

#include "engine/draw/RenderSettings.h"

namespace game {

/// A copy of the scene's ambient light and fog, to put back later. The fog stays off then.
struct SceneLightingSetting {
    void Read();
    void Write() const;

    engine::AmbientMode ambientMode = engine::AmbientMode::Sky;
    engine::Color ambientLight{0, 0, 0, 0};
    /// The engine keeps one colour for this and `ambientLight`; this one is written last.
    engine::Color ambientSkyColor{0, 0, 0, 0};
    engine::Color ambientEquatorColor{0, 0, 0, 0};
    engine::Color ambientGroundColor{0, 0, 0, 0};
    float ambientIntensity = 0;
    bool fog = false;
    engine::Color fogColor{0, 0, 0, 0};
    float fogDensity = 0;
    engine::FogMode fogMode = engine::FogMode::Linear;
};

}  // namespace game
