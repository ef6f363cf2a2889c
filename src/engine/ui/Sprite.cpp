#include "engine/ui/Sprite.h"

namespace engine {

Sprite::Sprite(Texture& source)
    : Sprite(source,
             {0, 0, static_cast<float>(source.Width()), static_cast<float>(source.Height())}) {}

Sprite::Sprite(Texture& source, const Rect& part, Vector4 borders, float density)
    : texture(&source), pixels(part), border(borders), pixelsPerUnit(density > 0 ? density : 1) {}

Rect Sprite::Uv() const {
    const Texture* source = texture.get();
    if (source == nullptr) return {0, 0, 1, 1};
    const Vector2 size(source->Width(), source->Height());
    return {pixels.x / size.x, pixels.y / size.y, pixels.width / size.x, pixels.height / size.y};
}

}  // namespace engine
