#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

/// A whole texture, or a part of it, without a sprite.
class RawImage final : public Graphic {
public:
    Texture* GetTexture() const { return texture_.get(); }
    void SetTexture(Texture* texture);
    Rect UvRect() const { return uvRect_; }
    void SetUvRect(const Rect& rect);
    /// Takes the texture's own size.
    void SetNativeSize();

    Texture* MainTexture() const override { return texture_.get(); }

protected:
    void PopulateMesh(VertexBuilder& builder) override;

private:
    Handle<Texture> texture_;
    Rect uvRect_{0, 0, 1, 1};
};

}  // namespace engine
