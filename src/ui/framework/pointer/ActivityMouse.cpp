#include "ui/framework/pointer/ActivityMouse.h"

#include <glm/geometric.hpp>
#include <utility>

#include "engine/system/Input.h"

namespace game {

using engine::Input;
using engine::TouchPhase;
using engine::Vector2;

void ActivityMouse::OnPointerUp(const engine::PointerEvent&) {
    if (TouchCount > 0) --TouchCount;
}

void ActivityMouse::OnLateFrame() { Input::MouseHovers() ? FollowMouse() : FollowFingers(); }

void ActivityMouse::FollowMouse() {
    if (TouchCount == 1) funcOffset(Input::MouseDelta().x, Input::MouseDelta().y);
    if (Input::Wheel() != 0) funcScrollWheel(Input::Wheel());
}

void ActivityMouse::FollowFingers() {
    const auto& touches = Input::Touches();
    if (TouchCount == 1 && !touches.empty()) {
        const Vector2 now = touches[0].position;
        const Vector2 before = std::exchange(fingers_[0], now);
        if (touches[0].phase != TouchPhase::Began) funcOffset(now.x - before.x, now.y - before.y);
    } else if (TouchCount >= 2 && touches.size() >= 2) {
        const auto before = std::exchange(fingers_, {touches[0].position, touches[1].position});
        if (touches[1].phase == TouchPhase::Began) return;
        funcScrollWheel(glm::distance(fingers_[0], fingers_[1]) -
                        glm::distance(before[0], before[1]));
    }
}

}  // namespace game
