/*
 * Steers the player's unit with one finger on an on-screen stick. OnUpdate claims a new touch that
 * CanSteer accepts, and from then on Follow sums up its movement. Once the sum reaches
 * DragDistance, Drag moves the knob, sends the direction to MovementFacade and shows the ring.
 * ResetJoy undoes all this when the touch ends or the panel hides, using the rest pose that
 * OnAwake recorded.
 */
#include "control/input/joystackPanelControl.h"

#include <glm/geometric.hpp>

#include "actor/Ghost.h"
#include "actor/registry/GhostMgr.h"
#include "control/movement/MovementFacade.h"
#include "control/player/PlayerMoveControl.h"
#include "control/targeting/TargetJudgeTool.h"
#include "engine/system/Input.h"
#include "engine/system/Window.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "script/extensions/VeltExtend.h"
#include "ui/framework/text/UIDataMgr.h"

namespace game {

using engine::Input;
using engine::Touch;
using engine::TouchPhase;
using engine::Vector2;
using engine::Vector3;

void joystackPanelControl::OnAwake() {
    BaseUI::OnAwake();
    if (!HasParts()) return;
    restPosition_ = joystackBack->GetTransform().LocalPosition();
    restScale_ = joystackBack->GetTransform().LocalScale();
    panelPosition_ = joyStackPanel->GetTransform().LocalPosition();
    if (auto* ring = joystackBack->Owner().Get<engine::Image>()) {
        ring->SetColor({1, 1, 1, mOriAlpha});
    }
}

// A finger may still be down here, so the reset releases it and sends the unit a zero direction.
void joystackPanelControl::OnHide() {
    BaseUI::OnHide();
    ResetJoy();
}

void joystackPanelControl::OnUpdate() {
    if (!HasParts()) return;
    for (const Touch& touch : Input::Touches()) {
        if (touch.finger == finger_) {
            // Only the claimed finger steers; others are ignored until ResetJoy frees the slot.
            Follow(touch);
        } else if (!finger_ && touch.phase == TouchPhase::Began && CanSteer(touch)) {
            finger_ = touch.finger;
            press_ = touch.position;
            offset_ = Vector2(0);
        }
    }
}

bool joystackPanelControl::CanSteer(const Touch& touch) const {
    const int middle = engine::Window::Width() / 2;
    // The start must lie in the left half of the window and off the UI. Later movement is not
    // tested, so the finger may cross the middle.
    return DragStartInRange(touch.position) && touch.position.x <= static_cast<float>(middle) &&
           !TargetJudgeTool::Instance().IsOnUI(touch);
}

void joystackPanelControl::Follow(const Touch& touch) {
    offset_ += touch.delta;
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) {
        ResetJoy();
    } else if (glm::length(offset_) >= DragDistance) {
        Drag();
    }
}

bool joystackPanelControl::DragStartInRange(Vector2 pos) const {
    return pos.x < static_cast<float>(engine::Window::Width()) &&
           pos.y < static_cast<float>(engine::Window::Height());
}

Vector3 joystackPanelControl::RingPosition(Vector2 press) const {
    if (!followsFinger_) return restPosition_;
    return {UIDataMgr::GetRectPos(*joyStackPanel, {press, 0}), 0};
}

// Needs a claimed finger, as finger_ is dereferenced. The direction has length 1 and does not
// depend on how far the finger went; only the knob shows that. An offset of (30, 40) with a
// MoveMaxDistance of 40 gives direction (0.6, 0.8) and puts the knob (24, 32) from the middle.
void joystackPanelControl::Drag() {
    const Vector3 middle = RingPosition(press_);
    const Vector3 direction = engine::Normalized(Vector3(offset_, 0));
    joystackCenter->GetTransform().SetLocalPosition(
        middle + direction * std::min(glm::length(offset_), MoveMaxDistance));
    if (auto* player = GhostMgr::Instance().PlayerDerive()) player->ForgetPress(*finger_);
    // Kept so that ResetJoy stops the unit last steered, even if the player's unit has changed
    // since.
    steered_ = GhostMgr::Instance().Player();
    MovementFacade::JotStickControl(steered_.get(), direction);
    // The exchange is false just once per drag, so the ring's tweens are not restarted every
    // frame.
    if (!std::exchange(isDragging_, true)) ShowRing(middle);
}

void joystackPanelControl::ShowRing(Vector3 position) {
    engine::Transform& ring = joystackBack->GetTransform();
    ring.SetLocalPosition(position);
    ring.Owner().SetActive(true);
    VeltExtend::EX_GradualColorA(ring, 1, bgHideTime);
    engine::ScaleTo(ring, Vector3(targetScale), bgShowTime);  // replaces one that would hide it
}

void joystackPanelControl::ResetJoy() {
    isDragging_ = false;
    finger_.reset();
    // Sent before the check for parts, so that the unit gets its zero direction even without them.
    MovementFacade::JotStickControl(steered_.get(), Vector3(0));
    if (!HasParts()) return;

    engine::Transform& ring = joystackBack->GetTransform();
    // Ends running tweens first, so that those of ShowRing do not work against the way back.
    engine::Tween::CompleteAll(&ring);
    ring.SetLocalPosition(restPosition_);
    joystackCenter->GetTransform().SetLocalPosition(restPosition_);
    joyStackPanel->GetTransform().SetLocalPosition(panelPosition_);
    // The ring stays active until it has shrunk; the closure holds a handle to the ring's object,
    // not to this panel.
    engine::ScaleTo(ring, restScale_, bgHideTime)
        ->OnComplete(engine::Action::Closure(
            [object = engine::Handle(&ring.Owner())] { object->SetActive(false); }));
    VeltExtend::EX_GradualColorA(ring, mOriAlpha, bgHideTime);
}

}  // namespace game
