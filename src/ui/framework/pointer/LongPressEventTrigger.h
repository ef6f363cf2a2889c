#pragma once

#include <optional>

#include "engine/base/Time.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/ScrollView.h"

namespace game {

/// Sends its event in every frame from the moment a press has lasted long enough until the release.
/// A finger that has begun to scroll the list around it by then does not press.
class LongPressEventTrigger final : public engine::Component, public engine::PointerHandler {
public:
    float durationThreshold = 0.5f;  // seconds
    engine::ControlEvent<> onLongPress;

    void OnPointerDown(const engine::PointerEvent& event) override {
        finger_ = event.pointer;
        pressedAt_ = engine::Time::Game();
        isLong_ = false;
    }
    void OnPointerUp(const engine::PointerEvent&) override { pressedAt_.reset(); }
    void OnFrame() override {
        if (!pressedAt_) return;
        // Asked first: in a slow frame the finger may begin to scroll as the time is up.
        if (!isLong_ && IsScrolling()) return pressedAt_.reset();
        isLong_ = engine::Time::Game() - *pressedAt_ > durationThreshold;
        if (isLong_) onLongPress.Send();
    }

private:
    /// A list may lie in another one that scrolls the other way.
    bool IsScrolling() const {
        for (const auto* at = &GetTransform(); at != nullptr; at = at->Parent()) {
            const auto* list = at->Owner().Get<engine::ScrollView>();
            if (list != nullptr && list->IsDraggedBy(finger_)) return true;
        }
        return false;
    }

    int finger_ = 0;
    std::optional<float> pressedAt_;
    bool isLong_ = false;
};

}  // namespace game
