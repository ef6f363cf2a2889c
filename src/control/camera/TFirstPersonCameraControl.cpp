/*
 * Keeps a camera at a distance from a unit, at a yaw and pitch that the mouse changes. Each late
 * frame first makes sure of a target, then lets Zoom update the distance and Orbit the angles, and
 * Place derives the whole pose from these. Begin resets the state for a new target or a given
 * pose.
 */
#include "control/camera/TFirstPersonCameraControl.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Time.h"
#include "engine/scene/Transform.h"
#include "engine/system/Input.h"
#include "world/scene/GameScene.h"
#include "world/units/GameObjectUnit.h"

namespace game {

namespace {

using engine::Input;

constexpr int kRightButton = 1;
constexpr float kAxisUnit = 0.1f;  // of a pixel, and of a notch of the wheel
constexpr float kZoomRate = 5;

}  // namespace

float TFirstPersonCameraControl::ScrollLimit(float dist, float min, float max) {
    return dist < min ? min : std::min(dist, max);
}

// Takes off one turn at most: 400 becomes 40, but 800 becomes 440 and is then cut to the maximum.
float TFirstPersonCameraControl::ClampAngle(float angle, float min, float max) {
    return ScrollLimit(std::abs(angle) > 360 ? angle - std::copysign(360.0f, angle) : angle, min,
                       max);
}

void TFirstPersonCameraControl::SetPose(engine::Vector3 eulerAngles) {
    if (target) Begin(eulerAngles, /*isForced=*/false);
}

void TFirstPersonCameraControl::OnLateFrame() {
    if (!target) {
        if (GameScene::mainScene) target = GameScene::mainScene->mainUnit;
        if (!target) return;
        Begin(GetTransform().EulerDegrees(), /*isForced=*/true);
    }
    Zoom();
    Orbit(/*isForced=*/false);
}

void TFirstPersonCameraControl::Begin(engine::Vector3 eulerAngles, bool isForced) {
    yaw_ = eulerAngles.y;
    pitch_ = eulerAngles.x;
    // Setting both distances alike starts the view at zoomMax without a glide.
    wantedDistance_ = distance_ = zoomMax;
    Orbit(isForced);
}

void TFirstPersonCameraControl::Zoom() {
    // Closes a share of the gap per frame, a tenth at 0.02 seconds; the cap at 1 keeps a long
    // frame from overshooting.
    distance_ =
        std::lerp(distance_, wantedDistance_, std::min(engine::Time::Frame() * kZoomRate, 1.0f));
    if (Input::Wheel() == 0) return;
    const float now = glm::distance(GetTransform().Position(), target->position);
    wantedDistance_ = ScrollLimit(now - Input::Wheel() * kAxisUnit * scrollSpeed, zoomMin, zoomMax);
}

void TFirstPersonCameraControl::Orbit(bool isForced) {
    if (Input::MouseDown(kRightButton)) isTurning_ = true;
    if (Input::MouseUp(kRightButton)) isTurning_ = false;
    // When forced, the pitch is brought within its limits even though the button is up.
    if (isTurning_ || isForced) {
        const engine::Vector2 axes = Input::MouseDelta() * kAxisUnit;
        yaw_ += axes.x * xSpeed;
        pitch_ = ClampAngle(pitch_ - axes.y * ySpeed, yMinLimit, yMaxLimit);
    }
    Place();
}

void TFirstPersonCameraControl::Place() const {
    const engine::Quaternion rotation = engine::EulerRotation({pitch_, yaw_, 0});
    GetTransform().SetRotation(rotation);
    // With both angles 0 the camera sits distance_ below the target on the z axis.
    GetTransform().SetPosition(target->position + rotation * engine::Vector3(0, 0, -distance_));
}

}  // namespace game
