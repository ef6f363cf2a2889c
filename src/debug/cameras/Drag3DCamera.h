#pragma once

#include "debug/cameras/DebugCamera.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/Slider.h"

namespace game {

class PlayerMoveControl;

/// The model and effect viewer. A drag on its own object orbits the game camera round the model
/// below "ModelRoot", or else round the origin. The time scale that its slider sets outlasts it.
class Drag3DCamera final : public DebugCamera {
public:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    // The first pointer that goes down has the drag until it is released.
    void OnTouchDown(engine::SceneObject* go, engine::Vector2 pos, int id);
    void OnTouchDrag(engine::SceneObject* go, engine::Vector2 pos, int id, engine::Vector2 delta);
    void OnTouchOut(engine::SceneObject* go, int id);

    /// Plays the clip and the effect that the inputs name, and remembers both for the next time.
    void PressPlay() const;
    /// Puts the camera on its orbit, and applies the slider's time scale.
    void Place() const;

    int nTouchID = kNoPointer;
    engine::Handle<engine::SceneObject> mMainCamera;  // the camera's root
    float fCameraDis = 2;
    float fCameraH = 0.5f;        // of the orbit's centre
    float fCameraRotSpeed = 100;  // degrees per second and pixel
    engine::Handle<engine::InputField> mEftName, mActionName;
    engine::Handle<engine::Slider> mTimeScale;
    engine::Handle<engine::Label> mPlaySpeed;
    engine::Vector3 vEftScale{0.5f};  // only a setting of the scene
    engine::Handle<PlayerMoveControl> m_pPMC;

private:
    static constexpr int kNoPointer = -1;

    void FindCameraAndModel();
    engine::Vector3 Centre() const;
};

}  // namespace game
