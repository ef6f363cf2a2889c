#pragma once

#include <array>
#include <cstdint>

#include "engine/base/Delegate.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// Turns a drag on its widget into offsets, and a pinch or the mouse wheel into zoom steps.
class ActivityMouse final : public engine::Component, public engine::PointerHandler {
public:
    /// Adds it where it is missing.
    static ActivityMouse& Get(engine::SceneObject& obj) { return obj.GetOrAdd<ActivityMouse>(); }

    /// In each frame while one pointer is down: how many pixels it has moved.
    engine::Delegate<void(float dx, float dy)> funcOffset;
    /// Wheel ticks, or by how many pixels two fingers have spread.
    engine::Delegate<void(float)> funcScrollWheel;
    engine::Delegate<void(float)> funcTouch;  // free for scripts
    std::int16_t TouchCount = 0;              // pointers that are down on the widget

    void OnPointerDown(const engine::PointerEvent&) override { ++TouchCount; }
    void OnPointerUp(const engine::PointerEvent&) override;
    /// An inactive component hears of no release.
    void OnDisabled() override { TouchCount = 0; }
    void OnLateFrame() override;

private:
    void FollowMouse();
    void FollowFingers();

    std::array<engine::Vector2, 2> fingers_{};  // where they were last
};

}  // namespace game
