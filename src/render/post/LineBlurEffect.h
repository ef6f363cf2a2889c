#pragma once

#include "engine/post/EffectMaterial.h"
#include "engine/post/ImageEffect.h"

namespace game {

/// Blurs along one direction.
class LineBlurEffect : public engine::ImageEffect {
public:
    bool OnRenderImage(engine::RenderTexture& source,
                       const engine::RenderTarget& destination) override;

    engine::Shader* blurShader = nullptr;
    /// The samples lie the image's size divided by this apart.
    int range = 512;

protected:
    explicit LineBlurEffect(engine::Vector2 direction) : direction_(direction) {}

private:
    engine::Vector2 direction_;
    engine::EffectMaterial blurMat_;
};

class BlurEffectX final : public LineBlurEffect {
public:
    BlurEffectX() : LineBlurEffect({1, 0}) {}
};

class BlurEffectY final : public LineBlurEffect {
public:
    BlurEffectY() : LineBlurEffect({0, 1}) {}
};

}  // namespace game
