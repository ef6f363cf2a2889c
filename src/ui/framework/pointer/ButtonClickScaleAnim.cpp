#include "ui/framework/pointer/ButtonClickScaleAnim.h"

#include <cmath>
#include <utility>

#include "engine/tween/Tweens.h"

namespace game {

void ButtonClickScaleAnim::OnStarted() {
    icon_ = GetTransform().FindChild("IconImage");
    rest_.Watch(*icon_);
}

void ButtonClickScaleAnim::OnFrame() {
    if (icon_) rest_.Watch(*icon_);
}

void ButtonClickScaleAnim::SetPressed(bool isPressed) {
    if (std::exchange(isPressed_, isPressed) == isPressed || !PlayAnim || !icon_) return;
    if (isPressed) canScale_ = rest_.Find(*icon_, std::abs(scaleRate - 1));
    if (canScale_) ScaleTo(*icon_, rest_.Value() * (isPressed ? scaleRate : 1), 0.15f);
}

}  // namespace game
