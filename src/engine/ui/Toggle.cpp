#include "engine/ui/Toggle.h"

#include "engine/scene/World.h"

namespace engine {

void Toggle::Show() {
    if (mark) mark->SetEnabled(on_);
}

void Toggle::SetOn(bool on) {
    if (on_ == on) return;
    on_ = on;
    if (!IsActive()) return;
    Show();
    const Handle<Toggle> self = this;  // a listener may destroy it
    if (on && group) {
        for (const Handle<Toggle>& other : World::All<Toggle>()) {
            if (other && other != self && other->group == group) other->SetOn(false);
        }
    }
    if (self) onChanged.Send(on);
}

void Toggle::SetOnSilently(bool on) {
    on_ = on;
    Show();
}

void Toggle::OnEnabled() {
    Control::OnEnabled();
    Show();
}

void Toggle::OnPointerClick(const PointerEvent&) {
    if (IsInteractable() && !(on_ && group)) SetOn(!on_);
}

}  // namespace engine
