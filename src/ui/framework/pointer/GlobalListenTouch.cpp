#include "ui/framework/pointer/GlobalListenTouch.h"

#include "engine/scene/SceneObject.h"
#include "engine/system/Input.h"
#include "engine/system/Window.h"

namespace game {

using engine::Input;
using engine::Vector2;
using engine::Vector3;

namespace {

Vector2 PointerPosition() {
    return Input::Touches().empty() ? Input::MousePosition() : Input::Touches().back().position;
}

}  // namespace

Vector3 GlobalListenTouch::MousePosToCanvasPos() {
    const engine::SceneObject* canvas = engine::SceneObject::Find("Canvas");
    const auto* rect = canvas != nullptr ? canvas->Get<engine::RectTransform>() : nullptr;
    if (rect == nullptr) return Vector3(0);
    const Vector2 screen(engine::Window::Width(), engine::Window::Height());
    return {rect->Size() * (PointerPosition() / screen - 0.5f), 0};
}

bool GlobalListenTouch::CheckPointerBtn() {
    for (const auto& hit : engine::PointerTarget::AllAt(PointerPosition())) {
        if (auto* button = hit->Owner().Get<engine::Button>()) {
            mBtn = button;
            return true;
        }
    }
    return false;
}

void GlobalListenTouch::OnUpdate() {
    const bool isPress = Input::MouseDown(0) || Input::MouseDown(1);
    if (isPress && CheckPointerBtn() && !mBtn->Enabled()) UISound::play(soundid);
}

}  // namespace game
