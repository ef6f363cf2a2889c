/*
 * Holds an on or off state, shows it through the mark and, when a grouped toggle turns on, turns
 * off the others with the same group object.
 */
#include "engine/ui/controls/Toggle.h"

#include "engine/scene/World.h"

namespace engine {

void Toggle::Show() {
    if (mark) mark->SetEnabled(on_);
}

void Toggle::SetOn(bool on) {
    if (on_ == on) return;
    on_ = on;
    if (IsActive()) Show();
    const Handle<Toggle> self = this;  // a listener may destroy it, or turn it back
    TurnOthersOff(&Toggle::SetOn);
    // A listener of another toggle may have flipped this one during the line above, and that
    // nested call does its own reporting, so the outdated value is not sent.
    if (self && on_ == on && IsActive()) onChanged.Send(on);
}

void Toggle::SetOnSilently(bool on) {
    on_ = on;
    Show();
    TurnOthersOff(&Toggle::SetOnSilently);
}

void Toggle::TurnOthersOff(void (Toggle::*set)(bool)) {
    if (!on_ || !group || Owner().IsTemplate()) return;
    const Handle<Toggle> self = this;
    for (const Handle<Toggle>& other : World::All<Toggle>(/*includeInactive=*/true)) {
        if (!self || !on_) return;
        if (other && other != self && other->group == group) (other.get()->*set)(false);
    }
}

void Toggle::OnEnabled() {
    Control::OnEnabled();
    Show();
}

void Toggle::OnPointerClick(const PointerEvent&) {
    if (IsInteractable() && !(on_ && group)) SetOn(!on_);
}

}  // namespace engine
