#include "debug/cameras/EditorCameraControl.h"

#include <optional>
#include <string_view>

#include "control/camera/TFirstPersonCameraControl.h"
#include "debug/gm/GMManager.h"
#include "engine/draw/Camera.h"
#include "world/scene/GameScene.h"

namespace game {

namespace {

using engine::InputEvent;
using engine::Vector3;
using Kind = InputEvent::Kind;

constexpr int kRightButton = 1;
constexpr float kSpeedUpPerKey = 0.05f;
constexpr float kShiftFactor = 5;
constexpr float kPixelsPerStep = 100;

/// Degrees from the camera's left, against the clock.
std::optional<float> AngleOf(std::string_view key) {
    if (key == "W") return 270;
    if (key == "S") return 90;
    if (key == "D") return 180;
    if (key == "A") return 360;
    return std::nullopt;
}

}  // namespace

void EditorCameraControl::OnFrame() {
    for (const InputEvent& event : InputEvent::OfFrame()) {
        MoveCamera(event);
        ScrollMouse(event);
        RotateCamera(event, /*forcibly=*/false);
    }
}

void EditorCameraControl::MoveCamera(const InputEvent& event) {
    if (event.kind == Kind::KeyUp) {
        speedAdd = 1;
        moving = false;
    }
    if (event.kind != Kind::KeyDown || event.control || event.shift || IsTyping()) return;
    speedAdd += kSpeedUpPerKey;
    const auto angle = AngleOf(event.key);
    if (!angle) return;
    moving = true;
    const GameScene* scene = GameScene::mainScene.get();
    if (scene == nullptr || !scene->mainCamera) return;
    const Vector3 left = -scene->mainCamera->GetTransform().Right();
    const Vector3 direction = engine::EulerRotation({0, -*angle, 0}) * left;
    GetTransform().Translate(direction * scrollSpeed * speedAdd, /*alongOwnAxes=*/false);
}

void EditorCameraControl::ScrollMouse(const InputEvent& event) const {
    if (event.kind != Kind::Scroll) return;
    const float step = scrollSpeed * -event.delta.y * (event.shift ? kShiftFactor : 1);
    GetTransform().Translate(engine::kForward * step);
}

void EditorCameraControl::RotateCamera(const InputEvent& event, bool forcibly) {
    if (event.control || event.shift) return;
    if (event.kind == Kind::MouseDown && event.button == kRightButton) {
        oldMousePos = event.position;
        isActivated = true;
    }
    if (event.kind == Kind::MouseUp || (!moving && event.button != kRightButton)) {
        isActivated = false;
    }
    if (!isActivated && !forcibly) return;
    mousetAxisX = (event.position.x - oldMousePos.x) / kPixelsPerStep;
    mousetAxisY = -(event.position.y - oldMousePos.y) / kPixelsPerStep;
    oldMousePos = event.position;
    y -= mousetAxisY * ySpeed;
    x += mousetAxisX * xSpeed;
    GetTransform().SetEulerDegrees({y, x, 0});
}

float EditorCameraControl::ScrollLimit(float dist, float min, float max) {
    return TFirstPersonCameraControl::ScrollLimit(dist, min, max);
}

float EditorCameraControl::ClampAngle(float angle, float min, float max) {
    return TFirstPersonCameraControl::ClampAngle(angle, min, max);
}

}  // namespace game
