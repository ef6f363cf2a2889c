#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace game {

class GameObjectUnit;

/// On a camera: orbits a unit, the scene's main unit unless one is given. The mouse turns it while
/// its right button is held, and the wheel zooms. Angles are degrees.
class TFirstPersonCameraControl final : public engine::Component {
public:
    /// Looks from these angles and from the greatest distance. Does nothing without a target.
    void SetPose(engine::Vector3 eulerAngles);
    /// Takes one whole turn off an angle beyond it, before it is clamped.
    static float ClampAngle(float angle, float min, float max);
    static float ScrollLimit(float dist, float min, float max);
    void OnLateFrame() override;

    engine::Handle<GameObjectUnit> target;
    // Per ten pixels of the mouse.
    float xSpeed = 0;
    float ySpeed = 0;
    float yMinLimit = 0;
    float yMaxLimit = 0;
    float scrollSpeed = 0;  // units per ten notches of the wheel
    float zoomMin = 0;
    float zoomMax = 0;

private:
    void Begin(engine::Vector3 eulerAngles, bool isForced);
    void Zoom();
    void Orbit(bool isForced);
    void Place() const;

    float wantedDistance_ = 0;
    float distance_ = 0;
    float yaw_ = 0;
    float pitch_ = 0;
    bool isTurning_ = false;
};

}  // namespace game
