/*
 * Turns and tilts a focus from drags and widens or narrows the camera's view. RotateCamera sets a
 * step for one axis and applies it at once; after a fast drag OnLateFrame goes on applying it,
 * smaller each frame. SetCamera sets the limits that tilt and zoom keep to, and holds isFixed
 * until its move completes, which blocks drags and scrolling.
 */
#include "control/camera/FittingCameraControl.h"

#include <algorithm>
#include <cmath>

#include "core/util/Debuger.h"
#include "engine/base/Time.h"
#include "engine/tween/Tweens.h"

namespace game {

namespace {

using engine::Time;

// Pixels in a frame, above which a drag leaves inertia.
constexpr float kFastTurn = 6;
constexpr float kFastTilt = 3;
constexpr float kSetUpSeconds = 0.5f;

}  // namespace

// With `by` 0.2, a step of 0.5 shrinks to 0.3, then 0.1, and the next call ends the run; what that
// last call leaves in the step is not applied.
bool FittingCameraControl::Spin::SlowDown(float by) {
    if (!isRunning) return false;
    isRunning = std::abs(step) > by;
    step -= std::copysign(by, step);
    return isRunning;
}

void FittingCameraControl::RotateCamera(float moveX, float moveY) {
    if (isFixed || !m_FocusPoint) return;
    // Sideways must win by more than 0.1 pixel: a drag of 8 by 3 turns, one of 2 by 2 tilts.
    if (std::abs(moveX) - 0.1f > std::abs(moveY)) {
        turn_.step = (moveX > 0 ? 1.0f : -1.0f) * Time::Frame() * xSpeed;
        Turn();
        if (std::abs(moveX) > kFastTurn) turn_.isRunning = true;
    } else if (moveY != 0) {
        tilt_.step = (moveY > 0 ? -1.0f : 1.0f) * Time::Frame() * ySpeed;
        if (Tilt() && std::abs(moveY) > kFastTilt) tilt_.isRunning = true;
    }
}

void FittingCameraControl::OnLateFrame() {
    if (!m_FocusPoint) return;
    if (turn_.SlowDown(acceleration_x * Time::Frame())) Turn();
    if (tilt_.SlowDown(acceleration_y * Time::Frame())) Tilt();
}

void FittingCameraControl::Turn() const {
    m_FocusPoint->Rotate(engine::kUp, turn_.step, /*aboutOwnAxes=*/false);
}

// At 28 degrees with a step of 3 and a maximum of 30, this tilts by 2 and ends the inertia. The
// angle is tracked in curRotX, not read back from the focus.
bool FittingCameraControl::Tilt() {
    const float wanted = curRotX + tilt_.step;
    const float reached =
        tilt_.step > 0 ? std::min(wanted, maxFoucsRotateX) : std::max(wanted, minFocusRotateX);
    m_FocusPoint->Rotate(engine::kRight, reached - curRotX);
    curRotX = reached;
    if (reached != wanted) tilt_.isRunning = false;
    return reached == wanted;
}

void FittingCameraControl::ScrollMouse(float x) {
    if (!isFixed) DoCameraScale(x > 0 ? Time::Frame() : -Time::Frame());
}

void FittingCameraControl::DoCameraScale(float dis) const {
    const float step = viewSpeed * dis;
    if (!m_camera || step == 0) return;
    const float wanted = m_camera->fieldOfView + step;
    m_camera->fieldOfView = step > 0 ? std::min(wanted, maxFov) : std::max(wanted, minFov);
}

void FittingCameraControl::SetCamera(float maxRotateX, float minRotateX, float maxF, float minF,
                                     float beginFov, engine::Vector3 beginPos,
                                     engine::Vector3 beginEuler) {
    if (!m_FocusPoint) return Debuger::LogError("焦点丢失");
    isFixed = true;
    // OnLateFrame does not look at isFixed, so leftover inertia would turn the focus against the
    // tweens.
    turn_.isRunning = tilt_.isRunning = false;
    engine::MoveTo(*m_FocusPoint, beginPos, kSetUpSeconds)
        ->OnComplete(engine::Action::To<&FittingCameraControl::Release>(this));
    engine::RotateTo(*m_FocusPoint, beginEuler, kSetUpSeconds);
    curRotX = beginEuler.x;
    maxFoucsRotateX = maxRotateX;
    minFocusRotateX = minRotateX;
    maxFov = maxF;
    minFov = minF;
    if (!m_camera) return Debuger::LogError("镜头丢失");
    m_camera->fieldOfView = beginFov;
}

}  // namespace game
