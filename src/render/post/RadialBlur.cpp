#include "render/post/RadialBlur.h"

#include "engine/post/Graphics.h"

namespace game {

bool RadialBlur::OnRenderImage(engine::RenderTexture& source,
                               const engine::RenderTarget& destination) {
    engine::RenderTexture* blurred = Accumulate(source, SampleDist);
    return blurred != nullptr && engine::Graphics::Blit(*blurred, destination);
}

}  // namespace game
