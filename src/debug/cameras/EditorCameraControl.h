#pragma once

#include <memory>

#include "debug/cameras/DebugCamera.h"
#include "engine/scene/Transform.h"
#include "engine/system/InputEvent.h"

namespace game {

struct TerrainConfig;

/// A free-flying camera for browsing a loaded scene. W, A, S and D move it level, faster while the
/// key repeats; the wheel moves it along its view; a drag with the right button turns it.
class EditorCameraControl final : public DebugCamera {
public:
    void OnFrame() override;

    void MoveCamera(const engine::InputEvent& event);
    void ScrollMouse(const engine::InputEvent& event) const;
    void RotateCamera(const engine::InputEvent& event, bool forcibly);

    static float ScrollLimit(float dist, float min, float max);
    /// Takes off one whole turn first.
    static float ClampAngle(float angle, float min, float max);

    float xSpeed = 3.5f;  // degrees for 100 pixels
    float ySpeed = 3.5f;
    float scrollSpeed = 0.3f;  // units for a key step or a tick of the wheel
    float x = 0;               // yaw and pitch in degrees
    float y = 0;
    bool isActivated = false;  // while it is being turned
    bool moving = false;
    float speedAdd = 1;  // the factor on a key step
    engine::Vector2 oldMousePos{0};
    float mousetAxisX = 0;  // the last step of the turn
    float mousetAxisY = 0;

    // Settings of the scene, which the camera does not read.
    engine::Handle<engine::Transform> target;
    float yMinLimit = 25;
    float yMaxLimit = 100;
    float zoomMin = 0;
    float zoomMax = 200;
    float distance = 0;
    float distanceLerp = 0;
    engine::Vector3 position{0};
    std::shared_ptr<TerrainConfig> terrainConfig;
};

}  // namespace game
