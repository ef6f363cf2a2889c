#pragma once

#include <optional>

#include "engine/draw/Camera.h"
#include "engine/post/ComputeBuffer.h"
#include "engine/post/TemporaryTexture.h"
#include "engine/scene/Transform.h"
#include "render/post/PEBase.h"

namespace game {

/// Blurs what lies outside the focus. The size of each pixel's blur, its circle of confusion, is
/// written into the image's alpha first.
class AdvanceDepthOfField final : public PEBase {
public:
    /// `DX11` also draws bright points as sprites (bokeh). Without compute buffers it is
    /// `DiscBlur`.
    enum class BlurType { DiscBlur = 0, DX11 = 1 };
    enum class BlurSampleCount { Low = 0, Medium = 1, High = 2 };

    AdvanceDepthOfField();

    void OnEnabled() override;
    void OnDisabled() override;
    bool CheckResources();
    bool OnRenderImage(engine::RenderTexture& source,
                       const engine::RenderTarget& destination) override;

    /// Shows the circles of confusion in place of the image.
    bool visualizeFocus = false;
    float focalLength = 10;  // world units; unused while there is a `focalTransform`
    float focalSize = 0.05f;
    float aperture = 0.5f;
    engine::Handle<engine::Transform> focalTransform;
    float maxBlurSize = 2;
    bool highResolution = true;
    BlurType blurType = BlurType::DiscBlur;
    BlurSampleCount blurSampleCount = BlurSampleCount::High;
    /// Also blurs what is nearer than the focus.
    bool nearBlur = false;
    float foregroundOverlap = 1;
    /// Blurs everything alike; only with `highResolution`.
    bool blurScreen = false;
    float blurScreenIntensity = 0.4f;

    float dx11BokehThreshold = 0.5f;
    float dx11SpawnHeuristic = 0.0875f;  // how much brighter than its surroundings a point must be
    engine::Handle<engine::Texture> dx11BokehTexture;  // a disc when there is none
    float dx11BokehScale = 1.2f;
    float dx11BokehIntensity = 2.5f;

    engine::Shader* dofHdrShader = engine::Shader::Find("Corvane/Effect/Dof/DepthOfFieldHdr");
    engine::Shader* dx11BokehShader = engine::Shader::Find("Corvane/Effect/Dof/DX11Dof");

private:
    using Target = engine::RenderTexture;

    /// Returns where a distance lies in the depth range, 0 to 1.
    float FocalDistance01(float worldDistance) const;
    void WriteCoc(Target& image, bool dilatesForeground);
    void CreateComputeResources();
    void ReleaseComputeResources();

    bool DrawDiscBlur(Target& source, const engine::RenderTarget& destination);
    bool DrawFullSizeBokeh(Target& source, const engine::RenderTarget& destination);
    bool DrawHalfSizeBokeh(Target& source, const engine::RenderTarget& destination);
    /// Takes the bright points out of `image`, which goes into `rest`. Returns the foreground's
    /// circles of confusion; none without `nearBlur`.
    engine::TemporaryTexture CollectBokeh(Target& source, Target& image, Target& rest);
    void DrawBokeh(Target& onto, int pass);
    /// Returns the foreground's circles of confusion at half size; none without `nearBlur`.
    engine::TemporaryTexture ForegroundCoc(Target& source);
    /// Vertically, then horizontally, and back into `image`.
    void BlurInPlace(Target& image, float width, int pass);
    void Blur(engine::Vector2 direction, float width, Target& from, Target& to, int pass);
    bool Compose(Target& source, Target& blurred, Target* foreground,
                 const engine::RenderTarget& destination, int pass);

    engine::Handle<engine::Camera> cachedCamera_;
    engine::EffectMaterial dofHdrMaterial_;
    engine::EffectMaterial dx11bokehMaterial_;
    std::optional<engine::ComputeBuffer> cbDrawArgs_;
    std::optional<engine::ComputeBuffer> cbPoints_;
    float internalBlurWidth_ = 1;
};

}  // namespace game
