#pragma once

#include "engine/post/EffectMaterial.h"
#include "engine/post/ImageEffect.h"
#include "engine/post/PostProcessingProfile.h"
#include "engine/post/TemporaryTexture.h"

namespace engine {

/// Gives a camera the look of a profile, in one full-size pass. Without a profile, and at the
/// lowest quality, it does nothing and costs nothing.
class PostProcessing final : public ImageEffect {
public:
    Handle<PostProcessingProfile> profile;

    bool HasWork() const override;
    bool OnRenderImage(RenderTexture& source, const RenderTarget& destination) override;

private:
    /// Returns the glow, at a quarter of the source's size.
    TemporaryTexture DrawBloom(RenderTexture& source, Material& material) const;

    EffectMaterial material_;
};

}  // namespace engine
