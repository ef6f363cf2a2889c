/*
 * Sets the rectangle's size in a fitted direction to what its content prefers, and notices changed
 * fields by comparing them with a remembered copy.
 */
#include "engine/ui/layout/ContentFitter.h"

#include "engine/scene/SceneObject.h"

namespace engine {

bool ContentFitter::TakeChanges() {
    if (seen_ == *this) return false;
    seen_ = *this;
    return true;
}

void ContentFitter::Fit(int direction) const {
    if (!(direction == 0 ? fitWidth : fitHeight)) return;
    auto& rect = *Owner().Get<RectTransform>();
    Vector2 size = rect.Size();
    size[direction] = WishOf(rect, direction).preferred;
    if (size != rect.Size()) rect.SetSize(size);
}

}  // namespace engine
