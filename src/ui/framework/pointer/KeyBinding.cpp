#include "ui/framework/pointer/KeyBinding.h"

namespace game {

void KeyBinding::OnStarted() {
    // TODO(control): send the message "OnKeyBinding" with this component to the object of
    // FInput::ins
}

void KeyBinding::OnClick() {
    if (action != UIAction::PressAndClick) return;
    // TODO(control): send the message "OnKeyDown" with keyCode to the object of FInput::ins
}

}  // namespace game
