#pragma once

#include "engine/draw/Quality.h"
#include "engine/post/EffectMaterial.h"
#include "engine/post/ImageEffect.h"

namespace game {

/// What a map's settings object hands to the game camera's `FogEffect`.
struct FogEffectSettings {
    engine::Shader* fogShader = nullptr;
    /// False is height fog.
    bool m_bIsEnableDistanceFog = true;
    float m_fFogStart = 0;
    float m_fFogEnd = 0;
    float m_fFogHeight = 0;
    float m_fFogDensity = 0;
    engine::Color m_FogColor;
    bool m_bIsInvertYAxis = false;
};

/// Distance fog or height fog over the finished image, from its depth. A new `fogShader` replaces
/// an earlier one when the effect is next enabled.
class FogEffect final : public engine::ImageEffect, public FogEffectSettings {
public:
    void CopyFrom(const FogEffect& fog) { static_cast<FogEffectSettings&>(*this) = fog; }

    void OnEnabled() override;
    /// Not at the lowest quality, like the camera's profile.
    bool HasWork() const override {
        return (fogMat_ || fogShader != nullptr) &&
               engine::Quality::Level() > engine::Quality::kLow;
    }
    bool OnRenderImage(engine::RenderTexture& source,
                       const engine::RenderTarget& destination) override;

private:
    engine::EffectMaterial fogMat_;
};

}  // namespace game
