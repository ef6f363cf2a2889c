#pragma once

#include "engine/input/PointerHandler.h"
#include "engine/scene/Component.h"

namespace game {

/// Enables its object's image, a highlight, while the element is pressed or dragged, and passes
/// drags on to the list around it.
class ButtonClickPicChange final : public engine::Component, public engine::PointerHandler {
public:
    void OnDown() { SetPressed(true); }
    void OnUp() { SetPressed(false); }

    void OnPointerDown(const engine::PointerEvent&) override { OnDown(); }
    void OnPointerUp(const engine::PointerEvent&) override { OnUp(); }
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnEndDrag(const engine::PointerEvent& event) override;

private:
    void SetPressed(bool isPressed);
    void PassDrag(engine::PointerHook hook, const engine::PointerEvent& event) const;

    bool isPressed_ = false;
};

}  // namespace game
