#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace game {

/// The camera of a fitting view. It hangs below a focus, which drags turn and tilt; after a fast
/// drag the focus runs on. Angles are degrees.
class FittingCameraControl final : public engine::Component {
public:
    /// A drag by so many pixels; only its direction counts, and whether it is fast.
    void RotateCamera(float moveX, float moveY);
    /// Widens the view by one step for `x` above 0, else narrows it.
    void ScrollMouse(float x);
    void DoCameraScale(float dis) const;
    /// Sets the limits, and moves the focus to its first pose, during which input is ignored.
    void SetCamera(float maxRotateX, float minRotateX, float maxF, float minF, float beginFov,
                   engine::Vector3 beginPos, engine::Vector3 beginEuler);
    void OnLateFrame() override;

    float maxFoucsRotateX = 0;
    float minFocusRotateX = 0;
    float maxFov = 0;
    float minFov = 0;
    // Per second of a drag or a zoom.
    float xSpeed = 0;
    float ySpeed = 0;
    float viewSpeed = 0;
    // By how much a step of the inertia shrinks in a second.
    float acceleration_x = 0;
    float acceleration_y = 0;
    engine::Handle<engine::Transform> m_FocusPoint;
    engine::Handle<engine::Camera> m_camera;

    bool isFixed = false;
    float curRotX = 0;  // the tilt

private:
    struct Spin {
        /// Returns whether it still runs.
        bool SlowDown(float by);

        float step = 0;  // per frame
        bool isRunning = false;
    };

    void Turn() const;
    /// Returns false when a limit has cut the step.
    bool Tilt();
    void Release() { isFixed = false; }

    Spin turn_, tilt_;
};

}  // namespace game
