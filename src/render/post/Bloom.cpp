#include "render/post/Bloom.h"

#include "engine/post/Graphics.h"
#include "engine/post/TemporaryTexture.h"

namespace game {

using engine::Graphics;
using engine::TemporaryTexture;

namespace {

enum Pass { kCompose = 0, kBrightParts = 1, kBlurVertical = 2, kBlurHorizontal = 3 };

}  // namespace

Bloom::Bloom() {
    AddParam("threshhold", threshhold);
    AddParam("intensity", intensity);
    AddParam("blurSize", blurSize);
}

bool Bloom::OnRenderImage(engine::RenderTexture& source, const engine::RenderTarget& destination) {
    StoreParams();
    engine::Material* material =
        CreateMaterial(engine::Shader::Find("Corvane/Effect/Bloom"), material_);
    if (material == nullptr) return false;
    material->SetVector("_Parameter", {blurSize * 0.5f, 0, threshhold, intensity});
    const TemporaryTexture glow = TemporaryTexture::Like(source, 2);
    const TemporaryTexture between = TemporaryTexture::Like(source, 2);
    Graphics::Blit(source, *glow, *material, kBrightParts);
    Graphics::Blit(*glow, *between, *material, kBlurVertical);
    Graphics::Blit(*between, *glow, *material, kBlurHorizontal);
    material->SetTexture("_Bloom", glow.get());
    return Graphics::Blit(source, destination, *material, kCompose);
}

}  // namespace game
