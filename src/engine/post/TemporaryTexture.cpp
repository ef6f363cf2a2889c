/*
 * Shrinks an image by repeated halving, each step drawn into a pooled texture.
 */
#include "engine/post/TemporaryTexture.h"

#include "engine/post/Graphics.h"

namespace engine {

TemporaryTexture TemporaryTexture::Reduced(Texture& source, int halvings) {
    TemporaryTexture half = Like(source, 2);
    Graphics::Blit(source, *half);
    // Three halvings end at an eighth of each side; a count below 2 still halves once.
    return halvings > 1 ? Reduced(*half, halvings - 1) : std::move(half);
}

}  // namespace engine
