/*
 * Keeps one square render texture for each name and makes it when first asked for. A camera draws
 * into it and an image shows it, so both must be given the same name's texture.
 */
#include "resource/pools/RenderTextureManager.h"

#include <utility>

namespace game {

engine::RenderTexture& RenderTextureManager::GetRenderTexture(const std::string& strMirrowClass) {
    constexpr int kSide = 2048;
    constexpr int kDepthBits = 16;
    auto& texture = dicAllTexture_[strMirrowClass];
    // Also true when the texture of a known name has been destroyed; it is then made anew.
    if (!texture) {
        texture =
            &engine::Asset::Make<engine::RenderTexture>(strMirrowClass, kSide, kSide, kDepthBits);
    }
    return *texture;
}

void RenderTextureManager::SetRenderTextrue(engine::RawImage* rawImage, engine::Camera* camera,
                                            const std::string& strMirrowClass) {
    if (rawImage == nullptr || camera == nullptr) return;
    engine::RenderTexture& texture = GetRenderTexture(strMirrowClass);
    camera->targetTexture = &texture;
    rawImage->SetTexture(&texture);
}

void RenderTextureManager::Clear() {
    // The map is emptied first, so the loop runs over a list that later requests can't change.
    for (const auto& [name, texture] : std::exchange(dicAllTexture_, {})) {
        engine::DestroyNow(texture.get());
    }
}

}  // namespace game
