#pragma once

#include "render/post/PEBase.h"

namespace game {

/// Distance and height fog over the finished image, from its depth. Mode, density and distances are
/// those of `RenderSettings`.
class GlobalFog final : public PEBase {
public:
    GlobalFog();

    void OnEnabled() override { RequestDepth(); }
    bool OnRenderImage(engine::RenderTexture& source,
                       const engine::RenderTarget& destination) override;
    /// The shader takes each pixel's view ray from the rows of "_FrustumCornersWS".
    static bool CustomGraphicsBlit(engine::RenderTexture& source,
                                   const engine::RenderTarget& destination,
                                   engine::Material& material, int pass);

    bool distanceFog = true;
    /// Leaves the sky clear.
    bool excludeFarPixels = true;
    bool useRadialDistance = false;
    bool heightFog = true;
    float height = 1;  // of the fog's top, in the world
    float heightDensity = 2;
    float startDistance = 0;
    engine::Color fogColor;
    /// Takes `fogColor` from `RenderSettings` each frame.
    bool syncSysFogColor = false;
    engine::Shader* fogShader = nullptr;  // for authoring; the effect finds its own

private:
    engine::EffectMaterial material_;
};

}  // namespace game
