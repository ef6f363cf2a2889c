#pragma once

#include "engine/base/Delegate.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// Turns the pointer events of its object into callbacks, one for each kind. It takes every kind of
/// event, with a callback or without, so none reaches the objects above.
class EventTriggerListener final : public engine::Component, public engine::PointerHandler {
public:
    // `id` is the pointer's; positions and movements are screen pixels.
    using VoidDelegate = engine::Delegate<void(engine::SceneObject* go, int id)>;
    using VectorDelegate =
        engine::Delegate<void(engine::SceneObject* go, engine::Vector2 pressPosition, int id)>;
    using VectorDelegateEx = engine::Delegate<void(engine::SceneObject* go, engine::Vector2 pos,
                                                   int id, engine::Vector2 delta)>;

    /// Adds it where it is missing; logs an error and returns null for no object.
    static EventTriggerListener* Get(engine::SceneObject* go);

    VoidDelegate onClick, onEnter, onExit, onUp;
    VoidDelegate onCanceled;  // before `onUp`, when nobody has let go; see `PointerEvent`
    VectorDelegate onDown;
    VectorDelegateEx onDrag;
    VoidDelegate onDragOut;                 // the end of a drag
    VoidDelegate onSelect, onUpdateSelect;  // never called

    void OnPointerEnter(const engine::PointerEvent& e) override { onEnter(&Owner(), e.pointer); }
    void OnPointerExit(const engine::PointerEvent& e) override { onExit(&Owner(), e.pointer); }
    void OnPointerDown(const engine::PointerEvent& e) override;
    void OnPointerUp(const engine::PointerEvent& e) override;
    void OnPointerClick(const engine::PointerEvent& e) override { onClick(&Owner(), e.pointer); }
    void OnDrag(const engine::PointerEvent& e) override;
    void OnEndDrag(const engine::PointerEvent& e) override { onDragOut(&Owner(), e.pointer); }
    void OnDrop(const engine::PointerEvent&) override {}
    void OnScroll(const engine::PointerEvent&) override {}
};

}  // namespace game
