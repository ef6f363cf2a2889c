#pragma once

#include "engine/draw/Quality.h"
#include "engine/post/EffectMaterial.h"
#include "engine/post/ImageEffect.h"

namespace game {

/// What a map's settings object hands to the game camera's `FastBloomEffect`.
struct FastBloomSettings {
    engine::Shader* bloomShader = nullptr;
    int downSample = 1;  // how often the image is halved
    engine::Color colorThreshold{0.5f, 0.5f, 0.5f, 1};
    int samplerScale = 1;  // texels between the blur's samples
    engine::Color bloomColor;
    float originalFactor = 0.5f;
    float bloomFactor = 0.5f;
    // Of the local player's light, while the bloom is off and on.
    float lightIntensity0 = 0;
    float lightIntensity1 = 0;
};

/// A cheap bloom. On or off, it also sets the brightness of the light that the local player
/// carries.
class FastBloomEffect final : public engine::ImageEffect, public FastBloomSettings {
public:
    void CopyFrom(const FastBloomEffect& bloom) { static_cast<FastBloomSettings&>(*this) = bloom; }

    void OnStarted() override;
    /// Not at the lowest quality, like the camera's profile.
    bool HasWork() const override {
        return bloomShader != nullptr && engine::Quality::Level() > engine::Quality::kLow;
    }
    bool OnRenderImage(engine::RenderTexture& source,
                       const engine::RenderTarget& destination) override;

    /// Shows the glow alone.
    bool isShowDebugBlurTex = false;

private:
    static engine::Routine DrivePlayerLight(engine::Handle<FastBloomEffect> bloom);

    engine::EffectMaterial material_;
};

}  // namespace game
