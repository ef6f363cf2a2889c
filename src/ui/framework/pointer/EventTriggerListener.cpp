#include "ui/framework/pointer/EventTriggerListener.h"

#include "core/util/Debuger.h"

namespace game {

EventTriggerListener* EventTriggerListener::Get(engine::SceneObject* go) {
    if (go != nullptr) return &go->GetOrAdd<EventTriggerListener>();
    Debuger::LogError("EventTriggerListener_go_is_NULL");
    return nullptr;
}

void EventTriggerListener::OnPointerDown(const engine::PointerEvent& e) {
    onDown(&Owner(), e.pressPosition, e.pointer);
}

void EventTriggerListener::OnPointerUp(const engine::PointerEvent& e) {
    const engine::Handle<EventTriggerListener> self = this;
    if (e.canceled) onCanceled(&Owner(), e.pointer);
    if (self) onUp(&Owner(), e.pointer);
}

void EventTriggerListener::OnDrag(const engine::PointerEvent& e) {
    onDrag(&Owner(), e.position, e.pointer, e.delta);
}

}  // namespace game
