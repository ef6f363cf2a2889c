#include "render/post/LineBlurEffect.h"

#include "engine/post/Graphics.h"

namespace game {

bool LineBlurEffect::OnRenderImage(engine::RenderTexture& source,
                                   const engine::RenderTarget& destination) {
    engine::Material* material = blurMat_.With(blurShader);
    if (material == nullptr || range == 0) return false;
    material->SetVector("offsets", {direction_ / static_cast<float>(range), 0, 0});
    return engine::Graphics::Blit(source, destination, *material);
}

}  // namespace game
