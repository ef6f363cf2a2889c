#pragma once

#include "engine/input/PointerHandler.h"
#include "engine/scene/Transform.h"
#include "ui/framework/pointer/RestScale.h"

namespace game {

/// Enlarges the child "IconImage" from a press until its release.
class ButtonClickScaleAnim final : public engine::Component, public engine::PointerHandler {
public:
    bool PlayAnim = true;
    float scaleRate = 1.2f;

    void OnDown() { SetPressed(true); }
    void OnUp() { SetPressed(false); }

    void OnStarted() override;
    void OnFrame() override;
    void OnPointerDown(const engine::PointerEvent&) override { OnDown(); }
    void OnPointerUp(const engine::PointerEvent&) override { OnUp(); }

private:
    void SetPressed(bool isPressed);

    engine::Handle<engine::Transform> icon_;
    RestScale rest_;
    bool canScale_ = true;  // since the last press
    bool isPressed_ = false;
};

}  // namespace game
