#pragma once

#include "engine/asset/Asset.h"
#include "engine/draw/Texture.h"
#include "engine/ui/Graphic.h"

namespace engine {

/// A part of a texture, with borders that keep their size when it is stretched.
class Sprite final : public Asset {
public:
    Sprite(Texture& texture, const Rect& pixels, Vector4 border = Vector4(0),
           float pixelsPerUnit = 1);

    Handle<Texture> texture;
    Rect pixels;
    Vector4 border;  // left, bottom, right, top; pixels
    float pixelsPerUnit;

    Vector2 Size() const { return Vector2(pixels.width, pixels.height) / pixelsPerUnit; }
};

class Image final : public Graphic {
public:
    enum class Kind { Simple = 0, Sliced = 1, Tiled = 2, Filled = 3 };
    enum class Fill { Horizontal = 0, Vertical = 1, Radial90 = 2, Radial180 = 3, Radial360 = 4 };

    Sprite* GetSprite() const { return sprite_.get(); }
    void SetSprite(Sprite* sprite);
    Kind GetKind() const { return kind_; }
    void SetKind(Kind kind);
    Fill FillMethod() const { return fillMethod_; }
    void SetFillMethod(Fill method);
    float FillAmount() const { return fillAmount_; }
    void SetFillAmount(float amount);
    /// Where a fill begins: the side or corner by its number, and which way round.
    void SetFillOrigin(int origin, bool clockwise = true);
    bool preserveAspect = false;

    /// Takes the sprite's own size.
    void SetNativeSize();

    Texture* MainTexture() const override;

protected:
    void PopulateMesh(VertexBuilder& builder) override;

private:
    Handle<Sprite> sprite_;
    Kind kind_ = Kind::Simple;
    Fill fillMethod_ = Fill::Radial360;
    float fillAmount_ = 1;
    int fillOrigin_ = 0;
    bool clockwise_ = true;
};

/// A whole texture, or a part of it, without a sprite.
class RawImage final : public Graphic {
public:
    Texture* GetTexture() const { return texture_.get(); }
    void SetTexture(Texture* texture);
    Rect UvRect() const { return uvRect_; }
    void SetUvRect(const Rect& rect);

    Texture* MainTexture() const override { return texture_.get(); }

protected:
    void PopulateMesh(VertexBuilder& builder) override;

private:
    Handle<Texture> texture_;
    Rect uvRect_{0, 0, 1, 1};
};

}  // namespace engine
