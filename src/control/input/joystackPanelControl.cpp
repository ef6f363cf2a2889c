#include "control/input/joystackPanelControl.h"

#include <glm/geometric.hpp>

#include "actor/Ghost.h"
#include "actor/registry/GhostMgr.h"
#include "control/movement/MovementFacade.h"
#include "control/targeting/TargetJudgeTool.h"
#include "engine/system/Input.h"
#include "engine/system/Window.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "script/extensions/CheckPointerOverObject.h"
#include "script/extensions/VeltExtend.h"
#include "ui/framework/text/UIDataMgr.h"

namespace game {

using engine::Input;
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

void joystackPanelControl::OnShow(const engine::Args& param) {
    BaseUI::OnShow(param);
    if (const auto* rect = Owner().Get<engine::RectTransform>()) cornerOffset_ = rect->OffsetMin();
}

void joystackPanelControl::OnHide() {
    BaseUI::OnHide();
    ResetJoy();
}

void joystackPanelControl::OnUpdate() {
    if (Input::Touches().empty() || !HasParts()) return;
    const Vector2 touch = Input::Touches().front().position;
    if (Input::MouseDown(0)) {
        const bool isOnUI =
            TargetJudgeTool::Instance().CheckClickUI() || CheckPointerOverObject::CheckPointUI();
        const int middle = engine::Window::Width() / 2;
        press_.reset();
        if (!isOnUI && DragStartInRange(touch) && touch.x <= static_cast<float>(middle)) {
            press_ = touch;
        }
    } else if (Input::MouseHeld(0)) {
        if (press_ && glm::distance(*press_, touch) >= DragDistance) Drag(*press_, touch);
    } else if (Input::MouseUp(0)) {
        ResetJoy();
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

void joystackPanelControl::Drag(Vector2 press, Vector2 touch) {
    const Vector3 middle = RingPosition(press);
    const Vector3 offset(touch - press - cornerOffset_, 0);
    const Vector3 direction = engine::Normalized(offset);
    joystackCenter->GetTransform().SetLocalPosition(
        middle + direction * std::min(glm::length(offset), MoveMaxDistance));
    steered_ = GhostMgr::Instance().Player();
    MovementFacade::JotStickControl(steered_.get(), direction);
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
    press_.reset();
    MovementFacade::JotStickControl(steered_.get(), Vector3(0));
    if (!HasParts()) return;

    engine::Transform& ring = joystackBack->GetTransform();
    engine::Tween::CompleteAll(&ring);
    ring.SetLocalPosition(restPosition_);
    joystackCenter->GetTransform().SetLocalPosition(restPosition_);
    joyStackPanel->GetTransform().SetLocalPosition(panelPosition_);
    engine::ScaleTo(ring, restScale_, bgHideTime)
        ->OnComplete(engine::Action::Closure(
            [object = engine::Handle(&ring.Owner())] { object->SetActive(false); }));
    VeltExtend::EX_GradualColorA(ring, mOriAlpha, bgHideTime);
}

}  // namespace game
