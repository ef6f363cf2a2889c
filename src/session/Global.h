#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Component.h"

namespace game {

class CameraCapture;
class FastSwitchRadialBlur;
class Ghost;
class RadialBlur;

/// Where the client finds the roots of the scene and the camera that shows the world; it stands on
/// "GameMain". Each is looked up or made when somebody first asks for it, and again once it is
/// gone. Before all else in a frame it also moves the player, lets the camera follow and puts the
/// name plates in place.
class Global : public engine::Component {
public:
    static Global& Instance();
    /// "GameMain" is gone.
    static bool IsDestroy();

    void OnCreated() override;
    void OnDestroyed() override;

    /// Holds what was made ahead of its use; inactive.
    engine::SceneObject& PreLoadContainer();
    /// What the follow camera moves; the camera itself hangs in it. From here on null means that
    /// there is none.
    engine::SceneObject* Camera_Game_Root();
    engine::SceneObject* Camera_Game();
    engine::Camera* MainCamera();
    /// Looks for nothing.
    bool HasMainCamera() const { return static_cast<bool>(camera_); }
    engine::SceneObject* MapRoot();
    engine::SceneObject* GhostMgrObj();

    // The effects of the world's camera; the two blurs are added and switched off at first.
    game::CameraCapture* CameraCapture();
    RadialBlur* MotionBlur();
    FastSwitchRadialBlur* SwitchRadialBlur();

    /// Shows the world, or a still image of it while a window covers it. Scripts may refuse to
    /// have it covered.
    void SetWorldCameraState(bool state);

    /// The first step of the frame.
    void OnCameraUpdate();
    /// Its part for each actor: the head title follows the camera.
    static void UpdateCameraFunc(Ghost* ghost);

private:
    engine::Routine ShowStillWorld(bool isShown);
    template <class T>
    T* Blur(engine::Handle<T>& known);

    static inline engine::Handle<Global> ms_instance;

    engine::Handle<engine::SceneObject> mapRoot_;
    engine::Handle<engine::SceneObject> ghostMgr_;
    engine::Handle<engine::SceneObject> cameraRoot_;
    engine::Handle<engine::SceneObject> camera_;
    engine::Handle<engine::SceneObject> preLoadContainer_;
    engine::Handle<engine::Camera> mainCamera_;
    engine::Handle<game::CameraCapture> cameraCapture_;
    engine::Handle<RadialBlur> motionBlur_;
    engine::Handle<FastSwitchRadialBlur> radialBlur_;
    engine::RoutineHandle stillWorld_;
};

}  // namespace game
