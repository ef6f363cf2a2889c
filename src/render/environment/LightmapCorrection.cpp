#include "render/environment/LightmapCorrection.h"

#include <algorithm>
#include <utility>

#include "engine/post/Graphics.h"
#include "engine/post/TemporaryTexture.h"

namespace game {

using engine::Asset;

void LightmapCorrection::SetMapsCount(int count) {
    while (mapsCount() < count) {
        slots_.push_back({&Asset::Make<engine::Texture>("corrected lightmap", size, size), false});
    }
}

engine::Texture* LightmapCorrection::Bake(engine::Texture& lightmapTex, int bakeSize) {
    const auto slot =
        std::ranges::find_if(slots_, [](const Slot& each) { return !each.isUsed && each.texture; });
    if (slot == slots_.end()) return nullptr;
    slot->isUsed = true;
    if (!material_) {
        material_ = &Asset::Make<engine::Material>(
            "lightmap correction", engine::Shader::Find("Corvane/LightmapCorrection"));
    }
    if (!target_) {
        target_ = &Asset::Make<engine::RenderTexture>("lightmap correction", bakeSize, bakeSize,
                                                      /*depthBits=*/0);
    }
    if (!engine::Graphics::Blit(lightmapTex, *target_, *material_))
        engine::Graphics::Blit(lightmapTex, *target_);

    // Stretched to the slot, so that the scene's lightmap coordinates hold at any size.
    engine::Texture& baked = *slot->texture;
    const engine::TemporaryTexture fitted(baked.Width(), baked.Height());
    engine::Graphics::Blit(*target_, *fitted);
    fitted->ReadBack();
    baked.SetPixels(fitted->Pixels());
    baked.SetWrap(engine::TextureWrap::Clamp);
    baked.Apply();
    return &baked;
}

void LightmapCorrection::Clear() {
    engine::DestroyNow(target_.get());
    for (const Slot& slot : std::exchange(slots_, {})) {
        if (!slot.isUsed) engine::DestroyNow(slot.texture.get());
    }
}

}  // namespace game
