/*
 * Doubles a counter in each frame and, once it exceeds MAX_BIT, resets it and steps the offset,
 * turning back beyond two units.
 */
#include "ui/framework/motion/ItemMoveRound.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"

namespace game {

void ItemMoveRound::OnFrame() {
    divider_ *= 2;
    if (divider_ <= MAX_BIT) return;
    divider_ = 1;
    constexpr float kReach = 2;
    if (y_ > kReach) direction_ = -1;
    if (y_ < -kReach) direction_ = 1;
    y_ += direction_ * Speed;
    Owner().GetOrAdd<engine::RectTransform>().SetAnchoredPosition({0, y_});
}

}  // namespace game
