#include "engine/input/Pointers.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/input/PointerHandler.h"
#include "engine/input/PointerTarget.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Input.h"

namespace engine {

namespace {

// A finger trembles; within so many pixels of the press it still taps.
constexpr float kDragStart = 10;

constexpr unsigned kDragHooks = PointerHandler::Flag(PointerHook::BeginDrag) |
                                PointerHandler::Flag(PointerHook::Drag) |
                                PointerHandler::Flag(PointerHook::EndDrag);

bool Handles(const Component& component, unsigned hooks) {
    return component.IsActive() && (component.Hooks() & hooks) != 0;
}

/// The nearest object, from this one upwards, that handles one of the events.
SceneObject* Receiver(const Component* hit, unsigned hooks) {
    const Transform* at = hit != nullptr ? &hit->GetTransform() : nullptr;
    for (; at != nullptr; at = at->Parent()) {
        for (const auto& component : at->Owner().Components()) {
            if (Handles(*component, hooks)) return &at->Owner();
        }
    }
    return nullptr;
}

SceneObject* Receiver(const PointerTarget* hit, PointerHook hook) {
    return Receiver(hit, PointerHandler::Flag(hook));
}

void Send(const SceneObject* object, PointerHook hook, const PointerEvent& event) {
    if (object == nullptr) return;
    std::vector<Handle<Component>> receivers;
    for (const auto& component : object->Components()) {
        if (Handles(*component, PointerHandler::Flag(hook))) {
            receivers.emplace_back(component.get());
        }
    }
    for (const Handle<Component>& receiver : receivers) {
        Component* component = receiver.get();  // an earlier one may have destroyed it
        if (component == nullptr) continue;
        try {
            dynamic_cast<PointerHandler&>(*component).Call(hook, event);
        } catch (const std::exception& e) {
            Log::Error(e.what(), component);
        }
    }
}

/// A finger, or the mouse, on its way over the screen.
struct Pointer {
    PointerEvent event;
    Handle<PointerTarget> over;
    Handle<SceneObject> entered;  // has heard that the pointer came
    Handle<SceneObject> exits;    // will hear that it goes
    // Found at the press.
    Handle<SceneObject> released;
    Handle<SceneObject> clicked;
    Handle<SceneObject> dragged;
    bool drags = false;

    void MoveTo(Vector2 position, PointerTarget* target);
    void Press();
    void Drag();
    void Release(bool canceled);
};

void Pointer::MoveTo(Vector2 position, PointerTarget* target) {
    event.delta = position - event.position;
    event.position = position;
    over = target;
    const Handle<SceneObject> comesTo = Receiver(target, PointerHook::Enter);
    const Handle<SceneObject> leaves = std::exchange(exits, Receiver(target, PointerHook::Exit));
    if (leaves != exits) Send(leaves.get(), PointerHook::Exit, event);
    if (std::exchange(entered, comesTo) != comesTo) {
        Send(comesTo.get(), PointerHook::Enter, event);
    }
}

void Pointer::Press() {
    event.pressPosition = event.position;
    released = Receiver(over.get(), PointerHook::Up);
    clicked = Receiver(over.get(), PointerHook::Click);
    dragged = Receiver(over.get(), kDragHooks);
    drags = false;
    Send(Receiver(over.get(), PointerHook::Down), PointerHook::Down, event);
}

void Pointer::Drag() {
    if (!dragged || event.delta == Vector2(0)) return;
    if (!drags) {
        if (glm::distance(event.position, event.pressPosition) < kDragStart) return;
        drags = true;
        if (clicked != dragged) clicked = nullptr;
        Send(dragged.get(), PointerHook::BeginDrag, event);
    }
    // A list may deactivate the very item by which it is dragged; then the list takes over.
    if (dragged && !dragged->ActiveInHierarchy()) {
        dragged = Receiver(&dragged->GetTransform(), kDragHooks);
    }
    Send(dragged.get(), PointerHook::Drag, event);
}

void Pointer::Release(bool canceled) {
    Send(released.get(), PointerHook::Up, event);
    if (!canceled && clicked && Receiver(over.get(), PointerHook::Click) == clicked.get()) {
        Send(clicked.get(), PointerHook::Click, event);
    }
    if (!drags) return;
    SceneObject* below = canceled ? nullptr : Receiver(over.get(), PointerHook::Drop);
    if (below != dragged.get()) Send(below, PointerHook::Drop, event);
    Send(dragged.get(), PointerHook::EndDrag, event);
    drags = false;
}

std::vector<Pointer>& All() {
    static auto& all = *new std::vector<Pointer>;
    return all;
}

Pointer* Find(int finger) {
    const auto found = std::find_if(All().begin(), All().end(), [&](const Pointer& pointer) {
        return pointer.event.pointer == finger;
    });
    return found == All().end() ? nullptr : &*found;
}

/// One that comes anew has not moved.
Pointer& FindOrAdd(int finger, Vector2 position) {
    if (Pointer* known = Find(finger)) return *known;
    Pointer& pointer = All().emplace_back();
    pointer.event.pointer = finger;
    pointer.event.position = position;
    return pointer;
}

void Follow(const Touch& touch) {
    Pointer& pointer = FindOrAdd(touch.finger, touch.position);
    pointer.MoveTo(touch.position, PointerTarget::At(touch.position));
    if (touch.phase == TouchPhase::Began) {
        pointer.Press();
        return;
    }
    pointer.Drag();
    const bool canceled = touch.phase == TouchPhase::Canceled;
    if (!canceled && touch.phase != TouchPhase::Ended) return;
    pointer.Release(canceled);
    if (touch.finger == 0 && Input::MouseHovers()) return;
    pointer.MoveTo(touch.position, nullptr);
    std::erase_if(All(), [&](const Pointer& each) { return each.event.pointer == touch.finger; });
}

}  // namespace

PointerTarget* Pointers::Over(int finger) {
    const Pointer* pointer = Find(finger);
    return pointer != nullptr ? pointer->over.get() : nullptr;
}

void Pointers::RunFrame() {
    const std::vector<Touch>& touches = Input::Touches();
    for (const Touch& touch : touches) Follow(touch);

    if (!Input::MouseHovers()) return;
    const Vector2 position = Input::MousePosition();
    Pointer& mouse = FindOrAdd(0, position);
    if (!Input::MouseHeld(0)) mouse.MoveTo(position, PointerTarget::At(position));
    if (Input::Wheel() != 0) {
        PointerEvent event = mouse.event;
        event.wheel = Input::Wheel();
        Send(Receiver(mouse.over.get(), PointerHook::Scroll), PointerHook::Scroll, event);
    }
}

}  // namespace engine
