#include "engine/ui/controls/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace engine {

float Slider::Limited(float value) const {
    if (std::isnan(value)) return minimum;
    const float limited = std::clamp(value, minimum, std::max(minimum, maximum));
    return wholeNumbers ? std::round(limited) : limited;
}

void Slider::Show() {
    const float range = maximum - minimum;
    const float part = range > 0 ? std::clamp((value_ - minimum) / range, 0.0f, 1.0f) : 0;
    if (fill) fill->SetAnchorMax({part, fill->AnchorMax().y});
    if (handle) {
        handle->SetAnchorMin({part, handle->AnchorMin().y});
        handle->SetAnchorMax({part, handle->AnchorMax().y});
    }
}

void Slider::SetValue(float value) {
    if (!IsActive()) {  // its limits may follow
        value_ = value;
        return;
    }
    const float limited = Limited(value);
    if (limited == value_) return;
    value_ = limited;
    Show();
    onChanged.Send(limited);
}

void Slider::OnEnabled() {
    Control::OnEnabled();
    value_ = Limited(value_);
    Show();
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    Follow(event.position);
}

void Slider::OnDrag(const PointerEvent& event) { Follow(event.position); }

void Slider::Follow(Vector2 screenPoint) {
    if (!IsInteractable()) return;
    // The value counts along what the handle or the fill moves in.
    const RectTransform* moving = handle ? handle.get() : fill.get();
    const Transform* parent = moving != nullptr ? moving->GetTransform().Parent() : nullptr;
    const auto* track = (parent != nullptr ? parent->Owner() : Owner()).Get<RectTransform>();
    Vector2 local;
    if (track == nullptr || !PointerToLocal(*track, screenPoint, local)) return;
    const Rect rect = track->Rect();
    if (rect.width > 0) {
        SetValue(minimum + (maximum - minimum) * (local.x - rect.x) / rect.width);
    }
}

}  // namespace engine
