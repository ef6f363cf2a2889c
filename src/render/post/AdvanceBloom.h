#pragma once

#include "engine/post/TemporaryTexture.h"
#include "render/post/PEBase.h"

namespace game {

/// A bloom of several blurs at quarter resolution, with optional lens flares.
class AdvanceBloom final : public PEBase {
public:
    enum class TweakMode { Basic = 0, Complex = 1 };
    /// The numbers are those of the passes.
    enum class BloomScreenBlendMode { Screen = 0, Add = 1 };
    enum class HDRBloomMode { Auto = 0, On = 1, Off = 2 };
    enum class BloomQuality { Cheap = 0, High = 1 };
    enum class LensFlareStyle { Ghosting = 0, Anamorphic = 1, Combined = 2 };

    AdvanceBloom();

    bool CheckResources();
    bool OnRenderImage(engine::RenderTexture& source,
                       const engine::RenderTarget& destination) override;

    TweakMode tweakMode = TweakMode::Basic;  // for authoring
    BloomScreenBlendMode screenBlendMode = BloomScreenBlendMode::Add;
    HDRBloomMode hdr = HDRBloomMode::Auto;
    bool doHdr = false;  // in the last frame
    float sepBlurSpread = 10;
    BloomQuality quality = BloomQuality::High;
    float bloomIntensity = 1;
    float bloomThreshold = 0.4f;
    engine::Color bloomThresholdColor;
    int bloomBlurIterations = 4;  // 1 to 10

    int hollywoodFlareBlurIterations = 2;
    float flareRotation = 0;  // radians
    LensFlareStyle lensflareMode = LensFlareStyle::Anamorphic;
    float hollyStretchWidth = 2.5f;
    float lensflareIntensity = 0;  // 0 draws no flares
    float lensflareThreshold = 0.3f;
    float lensFlareSaturation = 0.75f;
    engine::Color flareColorA{0.4f, 0.4f, 0.8f, 0.75f};
    engine::Color flareColorB{0.4f, 0.8f, 0.8f, 0.75f};
    engine::Color flareColorC{0.8f, 0.4f, 0.8f, 0.75f};
    engine::Color flareColorD{0.8f, 0.4f, 0, 0.75f};
    engine::Handle<engine::Texture> lensFlareVignetteMask;

    engine::Shader* lensFlareShader = engine::Shader::Find("Corvane/Effect/LensFlareCreate");
    engine::Shader* screenBlendShader = engine::Shader::Find("Corvane/Effect/BlendForBloom");
    engine::Shader* blurAndFlaresShader = engine::Shader::Find("Corvane/Effect/BlurAndFlares");
    engine::Shader* brightPassFilterShader =
        engine::Shader::Find("Corvane/Effect/BrightPassFilter2");

private:
    using Target = engine::RenderTexture;

    /// Returns the source at quarter size.
    engine::TemporaryTexture Downsample(Target& source);
    // These three work on `glow`, and use `spare`, which is of the same kind.
    void BlurGlow(Target& glow, Target& spare, float aspect);
    void AddGhosts(Target& glow, Target& spare);
    void AddStreaks(Target& glow, Target& spare, float aspect);

    void Blur(engine::Vector2 stride, Target& from, Target& to);
    void BrightFilter(const engine::Color& threshold, Target& from, Target& to);
    void BrightFilter(float threshold, Target& from, Target& to);
    void Vignette(Target& from, Target& to);
    void BlendFlares(Target& from, Target& to);
    void AddTo(float intensity, Target& from, Target& to);

    engine::EffectMaterial lensFlareMaterial_;
    engine::EffectMaterial screenBlend_;
    engine::EffectMaterial blurAndFlaresMaterial_;
    engine::EffectMaterial brightPassFilterMaterial_;
};

}  // namespace game
