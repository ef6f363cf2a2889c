#pragma once

#include <optional>

#include "engine/ui/RectTransform.h"
#include "ui/framework/windows/BaseUI.h"

namespace engine {
struct Touch;
}  // namespace engine

namespace game {

class Ghost;

/// The on-screen joystick. It takes the first finger that comes down on free ground in the left
/// half of the screen. Dragged far enough, that finger shows a ring with a knob, and steers the
/// local player until it leaves; others do not disturb it. The mouse counts as a finger. The window
/// around it shows and hides it.
class joystackPanelControl final : public BaseUI {
public:
    /// Pixels that a press has to move before it steers.
    static constexpr float DragDistance = 30;

    /// With true the ring appears where the press began, else at its place in the template.
    static void SetJoyStackState(bool state) { followsFinger_ = state; }

    void OnAwake() override;
    void OnUpdate() override;
    void OnHide() override;
    void OnDisabled() override { ResetJoy(); }

    /// Ends a drag: the knob goes back, the ring fades out and the player stops.
    void ResetJoy();
    bool DragStartInRange(engine::Vector2 pos) const;

    engine::Handle<engine::RectTransform> joystackBack;    // the ring
    engine::Handle<engine::RectTransform> joystackCenter;  // the knob
    engine::Handle<engine::RectTransform> joyStackPanel;   // the parent of both
    /// How far the knob goes from the ring's middle.
    float MoveMaxDistance = 70;
    /// Of the ring during a drag.
    float targetScale = 1;
    // Seconds of the ring's growth, and of its fades and its shrinking.
    float bgShowTime = 0.2f;
    float bgHideTime = 0.15f;
    /// Of the ring at rest.
    float mOriAlpha = 0.3f;

private:
    bool HasParts() const { return joystackBack && joystackCenter && joyStackPanel; }
    engine::Vector3 RingPosition(engine::Vector2 press) const;
    bool CanSteer(const engine::Touch& touch) const;
    void Follow(const engine::Touch& touch);
    void Drag();
    void ShowRing(engine::Vector3 position);

    static inline bool followsFinger_ = true;

    // As the template has them.
    engine::Vector3 restPosition_{0};
    engine::Vector3 restScale_{1};
    engine::Vector3 panelPosition_{0};

    std::optional<int> finger_;  // that may steer
    engine::Vector2 press_{0};   // where it came down
    engine::Vector2 offset_{0};  // that it has moved since
    bool isDragging_ = false;
    engine::Handle<Ghost> steered_;
};

}  // namespace game
