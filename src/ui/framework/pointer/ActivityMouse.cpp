#include "ui/framework/pointer/ActivityMouse.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/system/Input.h"

namespace game {

using engine::Input;
using engine::Touch;

namespace {

const Touch* FindTouch(int finger) {
    const auto& touches = Input::Touches();
    const auto found = std::ranges::find(touches, finger, &Touch::finger);
    return found == touches.end() ? nullptr : &*found;
}

}  // namespace

void ActivityMouse::SetTouchCount(std::int16_t count) {
    const auto kept = static_cast<std::size_t>(std::max<std::int16_t>(count, 0));
    if (kept < pointers_.size()) pointers_.resize(kept);
}

void ActivityMouse::OnPointerDown(const engine::PointerEvent& event) {
    pointers_.push_back(event.pointer);
}

void ActivityMouse::OnPointerUp(const engine::PointerEvent& event) {
    std::erase(pointers_, event.pointer);
}

void ActivityMouse::OnLateFrame() { Input::MouseHovers() ? FollowMouse() : FollowFingers(); }

void ActivityMouse::FollowMouse() {
    if (pointers_.size() == 1) funcOffset(Input::MouseDelta().x, Input::MouseDelta().y);
    if (Input::Wheel() != 0) funcScrollWheel(Input::Wheel());
}

void ActivityMouse::FollowFingers() {
    const Touch* first = !pointers_.empty() ? FindTouch(pointers_[0]) : nullptr;
    const Touch* second = pointers_.size() > 1 ? FindTouch(pointers_[1]) : nullptr;
    if (first == nullptr) return;
    if (pointers_.size() == 1) {
        if (first->phase != engine::TouchPhase::Began) funcOffset(first->delta.x, first->delta.y);
    } else if (second != nullptr && second->phase != engine::TouchPhase::Began) {
        funcScrollWheel(
            glm::distance(first->position, second->position) -
            glm::distance(first->position - first->delta, second->position - second->delta));
    }
}

}  // namespace game
