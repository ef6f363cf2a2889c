#pragma once

#include <optional>

#include "engine/base/Time.h"
#include "engine/input/PointerHandler.h"
#include "engine/ui/controls/ControlEvent.h"

namespace game {

/// Sends its event in every frame from the moment a press has lasted long enough until the release.
class LongPressEventTrigger final : public engine::Component, public engine::PointerHandler {
public:
    float durationThreshold = 0.5f;  // seconds
    engine::ControlEvent<> onLongPress;

    void OnPointerDown(const engine::PointerEvent&) override { pressedAt_ = engine::Time::Game(); }
    void OnPointerUp(const engine::PointerEvent&) override { pressedAt_.reset(); }
    void OnFrame() override {
        if (pressedAt_ && engine::Time::Game() - *pressedAt_ > durationThreshold)
            onLongPress.Send();
    }

private:
    std::optional<float> pressedAt_;
};

}  // namespace game
