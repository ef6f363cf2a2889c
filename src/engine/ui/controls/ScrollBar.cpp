#include "engine/ui/controls/ScrollBar.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace engine {

namespace {

constexpr float kShortest = 0.1f;  // of the bar, for a finger to hit

}  // namespace

ScrollBar::Span ScrollBar::Seen() const {
    const float seen = view ? view->SeenPart().y : 1;
    if (seen >= 1) return {};
    const float length = std::max(seen, kShortest);
    return {std::clamp(view->NormalizedPosition().y, 0.0f, 1.0f) * (1 - length), length};
}

bool ScrollBar::Find(const PointerEvent& event, float& place) const {
    const auto* bar = Owner().Get<RectTransform>();
    Vector2 local;
    if (bar == nullptr || !PointerToLocal(*bar, event.position, local)) return false;
    const Rect rect = bar->Rect();
    if (rect.height <= 0) return false;
    place = (local.y - rect.y) / rect.height;
    return true;
}

void ScrollBar::OnPointerDown(const PointerEvent& event) {
    float place;
    if (!Find(event, place)) return;
    const Span span = Seen();
    grip_ = place - span.low;
    if (grip_ >= 0 && grip_ <= span.length) return;
    grip_ = span.length / 2;  // beside the handle: it comes to the finger
    OnDrag(event);
}

void ScrollBar::OnDrag(const PointerEvent& event) {
    float place;
    const Span span = Seen();
    if (span.length >= 1 || !Find(event, place)) return;
    view->SetNormalizedPosition({view->NormalizedPosition().x,
                                 std::clamp((place - grip_) / (1 - span.length), 0.0f, 1.0f)});
}

void ScrollBar::OnLateFrame() {
    const Span span = Seen();
    GetTransform().SetLocalScale(Vector3(span.length < 1 ? 1.0f : 0.0f));
    if (!handle) return;
    handle->SetAnchorMin({handle->AnchorMin().x, span.low});
    handle->SetAnchorMax({handle->AnchorMax().x, span.low + span.length});
}

}  // namespace engine
