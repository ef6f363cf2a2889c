/*
 * Places children in one row or one column. Wish adds up their wishes along the line and takes the
 * largest across it, then adds padding and gaps. Arrange compares that sum with the actual size:
 * if room is short, children shrink from preferred towards min, and what is left over goes to the
 * flexible ones or, if there are none, is split by the alignment.
 */
#include "engine/ui/layout/LineGroup.h"

#include <algorithm>

namespace engine {

bool LineGroup::TakeChanges() {
    const bool isSame = seen_ == *this;
    seen_ = *this;
    return LayoutGroup::TakeChanges() || !isSame;
}

LayoutWish LineGroup::WishOfChild(const RectTransform& child, int direction) const {
    const float size = child.Size()[direction];
    // A child that is not controlled counts with its present size as both min and preferred, so
    // its slot cannot shrink.
    LayoutWish wish{size, size, 0};
    if (Controls(direction)) wish = WishOf(child, direction);
    if (direction == 0 ? expandChildWidth : expandChildHeight) {
        wish.flexible = std::max(wish.flexible, 1.0f);
    }
    return wish;
}

LayoutWish LineGroup::Wish(int direction) const {
    const std::vector<RectTransform*> children = Children();
    LayoutWish all;
    for (const RectTransform* child : children) {
        const LayoutWish wish = WishOfChild(*child, direction);
        if (IsAlong(direction)) {
            all.min += wish.min;
            all.preferred += wish.preferred;
            all.flexible += wish.flexible;
        } else {
            all.min = std::max(all.min, wish.min);
            all.preferred = std::max(all.preferred, wish.preferred);
            all.flexible = std::max(all.flexible, wish.flexible);
        }
    }
    float around = PaddingSum(direction);
    // Without children, size() - 1 would wrap round to a huge unsigned number.
    if (IsAlong(direction) && !children.empty()) {
        around += spacing * static_cast<float>(children.size() - 1);
    }
    all.min += around;
    all.preferred += around;
    return all;
}

void LineGroup::Arrange(int direction) {
    const float room = InnerSize(direction);
    const LayoutWish all = Wish(direction);
    const float size = room + PaddingSum(direction);
    // Between the least and the preferred sizes all are cut by the same part.
    const float range = all.preferred - all.min;
    // Min 100, preferred 300 and size 200 give 0.5, so each child gets its min and half of its own
    // range. Both totals include the padding, which is why size does too.
    const float part = range > 0 ? std::clamp((size - all.min) / range, 0.0f, 1.0f) : 1;
    const float left = std::max(size - all.preferred, 0.0f);
    const float share = all.flexible > 0 ? left / all.flexible : 0;
    float start = all.flexible > 0 ? PaddingStart(direction)
                                   : PaddingStart(direction) + left * Alignment(direction);
    for (RectTransform* child : Children()) {
        const LayoutWish wish = WishOfChild(*child, direction);
        const float own = child->Size()[direction];
        if (IsAlong(direction)) {
            const float place =
                wish.min + (wish.preferred - wish.min) * part + wish.flexible * share;
            // An uncontrolled child keeps its size inside its slot: 100 in a slot of 150 at
            // alignment 0.5 moves by 25.
            const float taken = Controls(direction) ? place : own;
            Put(*child, direction, start + (place - taken) * Alignment(direction), taken);
            start += place + spacing;
        } else {
            // Across the line a flexible child may fill the room, while another stops at its
            // preferred size. The upper limit is kept from falling below min, as std::clamp
            // requires.
            const float most = wish.flexible > 0 ? std::max(room, wish.min) : wish.preferred;
            const float taken =
                Controls(direction) ? std::clamp(room, wish.min, std::max(most, wish.min)) : own;
            Put(*child, direction, Start(direction, taken), taken);
        }
    }
}

}  // namespace engine
