#pragma once

#include "engine/asset/Asset.h"
#include "engine/draw/assets/Texture.h"

namespace engine {

/// A part of a texture, with borders that keep their size when it is stretched.
class Sprite final : public Asset {
public:
    explicit Sprite(Texture& texture);
    Sprite(Texture& texture, const Rect& pixels, Vector4 border = Vector4(0),
           float pixelsPerUnit = 1);

    Handle<Texture> texture;
    Rect pixels;
    Vector4 border;  // left, bottom, right, top; pixels
    float pixelsPerUnit;

    Vector2 Size() const { return Vector2(pixels.width, pixels.height) / pixelsPerUnit; }
    /// In parts of the texture.
    Rect Uv() const;
};

/// The kind "sprite" in bundles. Whoever starts the engine calls it.
void RegisterSpriteKind();

}  // namespace engine
