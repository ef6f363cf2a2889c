/*
 * Turns a profile's settings into material values and draws the image with them. OnRenderImage
 * sets the values first, because DrawBloom draws with the same material, and composes last, when
 * the glow is ready. It dereferences the profile and relies on HasWork having found one.
 */
#include "engine/post/PostProcessing.h"

#include <array>
#include <utility>

#include "engine/draw/Quality.h"
#include "engine/post/Graphics.h"

namespace engine {

namespace {

// Passed to Blit as pass indices, so the numbers must match the order of the shader's passes.
enum Pass { kCompose = 0, kBrightParts = 1, kDownsample = 2, kUpsample = 3 };

constexpr std::size_t kBloomLevels = 4;

}  // namespace

bool PostProcessing::HasWork() const { return profile && Quality::Level() > Quality::kLow; }

bool PostProcessing::OnRenderImage(RenderTexture& source, const RenderTarget& destination) {
    Material* material = material_.With(Shader::Find("Post/Profile"));
    if (material == nullptr) return false;
    const PostProcessingSettings& look = *profile;
    material->SetVector("_Bloom", {look.bloomIntensity, look.bloomThreshold, look.bloomScatter, 0});
    material->SetColor("_BloomColor", look.bloomColor);
    material->SetVector("_Grading", {look.exposure, look.contrast, look.saturation, 0});
    material->SetColor("_ShadowColor", look.shadowColor);
    material->SetColor("_HighlightColor", look.highlightColor);
    material->SetVector("_Vignette", {look.vignetteIntensity, look.vignetteStart, 0, 0});
    material->SetColor("_VignetteColor", look.vignetteColor);

    // Has to live until the compose blit is over, since its destruction returns the texture to the
    // pool.
    const TemporaryTexture glow =
        look.bloomIntensity > 0 ? DrawBloom(source, *material) : TemporaryTexture();
    material->SetTexture("_BloomTex", glow.get());
    return Graphics::Blit(source, destination, *material, kCompose);
}

TemporaryTexture PostProcessing::DrawBloom(RenderTexture& source, Material& material) const {
    // A pyramid of ever smaller images; on the way back each is blended over the larger one.
    std::array<TemporaryTexture, kBloomLevels> levels;
    // A 1920x1080 source gives levels of 480x270, 240x135, 120x67 and 60x33, as the integer
    // division drops remainders.
    levels[0] = TemporaryTexture::Like(source, 4);
    Graphics::Blit(source, *levels[0], material, kBrightParts);
    for (std::size_t i = 1; i < levels.size(); ++i) {
        levels[i] = TemporaryTexture::Like(*levels[i - 1], 2);
        Graphics::Blit(*levels[i - 1], *levels[i], material, kDownsample);
    }
    for (std::size_t i = levels.size() - 1; i > 0; --i) {
        Graphics::Blit(*levels[i], *levels[i - 1], material, kUpsample);
    }
    // An array element is not moved implicitly, and the type cannot be copied. The other levels go
    // back to the pool here.
    return std::move(levels[0]);
}

}  // namespace engine
