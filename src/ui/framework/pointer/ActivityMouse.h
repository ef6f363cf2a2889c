#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/SceneObject.h"

namespace engine {
struct Touch;
}  // namespace engine

namespace game {

/// Turns a drag on its widget into offsets, and a pinch or the mouse wheel into zoom steps. Fingers
/// that came down elsewhere do not count.
class ActivityMouse final : public engine::Component, public engine::PointerHandler {
public:
    /// Adds it where it is missing.
    static ActivityMouse& Get(engine::SceneObject& obj) { return obj.GetOrAdd<ActivityMouse>(); }

    /// In each frame while one pointer is down: how many pixels it has moved.
    engine::Delegate<void(float dx, float dy)> funcOffset;
    /// Wheel ticks, or by how many pixels two fingers have spread.
    engine::Delegate<void(float)> funcScrollWheel;
    engine::Delegate<void(float)> funcTouch;  // free for scripts

    /// How many pointers are down on the widget.
    std::int16_t TouchCount() const { return static_cast<std::int16_t>(pointers_.size()); }
    /// Forgets those that came last.
    void SetTouchCount(std::int16_t count);

    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
    void OnLateFrame() override;

private:
    void FollowMouse();
    void FollowFingers();

    std::vector<int> pointers_;  // that are down on the widget, in the order of their presses
};

}  // namespace game
