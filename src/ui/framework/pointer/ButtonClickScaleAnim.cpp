#include "ui/framework/pointer/ButtonClickScaleAnim.h"

#include <utility>

#include "engine/tween/Tweens.h"

namespace game {

void ButtonClickScaleAnim::OnStarted() {
    icon_ = GetTransform().FindChild("IconImage");
    restScale_ = icon_->LocalScale();
}

void ButtonClickScaleAnim::SetPressed(bool isPressed) {
    if (std::exchange(isPressed_, isPressed) == isPressed || !PlayAnim || !icon_) return;
    ScaleTo(*icon_, restScale_ * (isPressed ? scaleRate : 1), 0.15f);
}

}  // namespace game
