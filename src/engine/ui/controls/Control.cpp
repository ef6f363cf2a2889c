#include "engine/ui/controls/Control.h"

#include <utility>

#include "engine/scene/SceneObject.h"
#include "engine/system/Input.h"
#include "engine/ui/Canvas.h"

namespace engine {

namespace {

Handle<Control> selected;

}  // namespace

void Control::SetInteractable(bool interactable) {
    interactable_ = interactable;
    Tint();
}

bool Control::IsInteractable() const {
    if (!interactable_ || !IsActive()) return false;
    for (const Transform* at = &GetTransform(); at != nullptr; at = at->Parent()) {
        const auto* group = at->Owner().Get<CanvasGroup>();
        if (group != nullptr && group->IsActive() && !group->interactable) return false;
    }
    return true;
}

Control* Control::Selected() { return selected.get(); }

void Control::Select() {
    const Handle<Control> self(this);
    if (selected == self) return;
    Deselect();
    // A listener may have closed this control's window, or selected another one.
    if (!self || !IsActive() || selected) return;
    selected = self;
    OnSelected();
}

void Control::Deselect() {
    if (Control* last = std::exchange(selected, {}).get()) last->OnDeselected();
}

void Control::DeselectBelow(const Transform& root) {
    if (selected && selected->GetTransform().IsWithin(root)) Deselect();
}

void Control::RunFrame() {
    if (!selected) return;
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase != TouchPhase::Began) continue;
        const PointerTarget* hit = PointerTarget::At(touch.position);
        if (hit == nullptr || hit->Owner().GetInParents<Control>() == nullptr) Deselect();
    }
}

void Control::OnPointerDown(const PointerEvent&) {
    if (!IsInteractable()) return;
    SetPressed(true);
    Select();
}

void Control::OnPointerUp(const PointerEvent&) { SetPressed(false); }
void Control::OnPointerExit(const PointerEvent&) { SetPressed(false); }

void Control::SetPressed(bool pressed) {
    if (std::exchange(pressed_, pressed) != pressed) Tint();
}

void Control::Tint() {
    Graphic* graphic = targetGraphic ? targetGraphic.get() : Owner().Get<Graphic>();
    if (graphic == nullptr) return;
    graphic->SetTint(!interactable_ ? disabledColor : pressed_ ? pressedColor : normalColor);
}

}  // namespace engine
