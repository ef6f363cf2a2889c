#include "engine/ui/RawImage.h"

namespace engine {

void RawImage::SetTexture(Texture* texture) {
    texture_ = texture;
    SetVerticesDirty();
}

void RawImage::SetUvRect(const Rect& rect) {
    uvRect_ = rect;
    SetVerticesDirty();
}

void RawImage::SetNativeSize() {
    const Texture* texture = texture_.get();
    if (texture == nullptr) return;
    Rectangle().SetSize(Vector2(texture->Width(), texture->Height()) *
                        Vector2(uvRect_.width, uvRect_.height));
}

void RawImage::PopulateMesh(VertexBuilder& builder) {
    if (texture_.id() != 0 && !texture_) return;  // what is gone is drawn as nothing
    builder.AddQuad(Rectangle().Rect(), uvRect_, PackColor(Color()));
}

}  // namespace engine
