#pragma once

#include "engine/post/EffectMaterial.h"
#include "engine/post/ImageEffect.h"

namespace engine {

/// Blurs a camera's whole image. At a size of 0 it costs nothing.
class CameraBlur final : public ImageEffect {
public:
    /// 0 to 10, where 10 spreads a point over about a tenth of the image's height.
    float blurSize = 0;

    bool HasWork() const override { return blurSize > 0; }
    bool OnRenderImage(RenderTexture& source, const RenderTarget& destination) override;

private:
    EffectMaterial material_;
};

}  // namespace engine
