#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Sprite.h"

namespace engine {

/// Shows a sprite, or without one a plain colour.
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
    /// 0 to 1.
    float FillAmount() const { return fillAmount_; }
    void SetFillAmount(float amount);
    /// Where a fill begins: left or right; bottom or top; a corner, clockwise from the lower left;
    /// a side, for half a turn bottom, left, top or right, for a whole one bottom, right, top or
    /// left.
    int FillOrigin() const { return fillOrigin_; }
    void SetFillOrigin(int origin);
    bool FillsClockwise() const { return clockwise_; }
    void SetFillsClockwise(bool clockwise);
    /// A simple or filled one takes as much of its rectangle as its sprite's shape allows.
    bool PreservesAspect() const { return preservesAspect_; }
    void SetPreservesAspect(bool preserves);

    /// Takes the sprite's own size.
    void SetNativeSize();

    Texture* MainTexture() const override;
    float NativeSize(int direction) const override;

protected:
    void PopulateMesh(VertexBuilder& builder) override;

private:
    /// A rectangle of the widget with the part of the texture that it shows.
    struct Area {
        Rect rect;
        Rect uv;

        /// A part of both, by corners from 0 to 1.
        Area Part(Vector2 from, Vector2 to) const;
    };
    template <class T>
    void Set(T& value, const T& now);
    Rect ShownRect() const;
    /// The corners, sides and middle of a sprite with borders.
    void AddSlices(VertexBuilder& builder, const Area& area) const;
    void AddTiles(VertexBuilder& builder, const Area& area, Vector2 tile) const;
    void AddFilled(VertexBuilder& builder, const Area& area) const;
    void AddTurn(VertexBuilder& builder, const Area& area) const;

    Handle<Sprite> sprite_;
    Kind kind_ = Kind::Simple;
    Fill fillMethod_ = Fill::Radial360;
    float fillAmount_ = 1;
    int fillOrigin_ = 0;
    bool clockwise_ = true;
    bool preservesAspect_ = false;
};

}  // namespace engine
