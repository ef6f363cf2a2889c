#pragma once

#include "render/post/PEBase.h"

namespace game {

/// A light bloom at half resolution.
class Bloom final : public PEBase {
public:
    Bloom();

    bool OnRenderImage(engine::RenderTexture& source,
                       const engine::RenderTarget& destination) override;

    float threshhold = 0.25f;
    float intensity = 0.32f;
    float blurSize = 1;
    int blurIterations = 1;  // for authoring; it always blurs once

private:
    engine::EffectMaterial material_;
};

}  // namespace game
