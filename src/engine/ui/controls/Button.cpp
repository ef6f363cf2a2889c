#include "engine/ui/controls/Button.h"

namespace engine {

void Button::Press() {
    if (IsInteractable()) onClick.Send();
}

void Button::OnPointerClick(const PointerEvent&) { Press(); }

}  // namespace engine
