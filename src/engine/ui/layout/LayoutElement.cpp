/*
 * Replaces a widget's wishes with those of its own values that are 0 or more, and notices changed
 * fields through a remembered copy.
 */
#include "engine/ui/layout/LayoutElement.h"

#include <algorithm>

namespace engine {

void LayoutElement::Apply(LayoutWish& wish, int direction) const {
    const auto take = [&](float& value, float width, float height) {
        const float own = direction == 0 ? width : height;
        if (own >= 0) value = own;
    };
    take(wish.min, minWidth, minHeight);
    take(wish.preferred, preferredWidth, preferredHeight);
    take(wish.flexible, flexibleWidth, flexibleHeight);
    // A min of 200 over a preferred 120 lifts preferred to 200.
    wish.preferred = std::max(wish.preferred, wish.min);
}

bool LayoutElement::TakeChanges() {
    if (seen_ == *this) return false;
    seen_ = *this;
    return true;
}

}  // namespace engine
