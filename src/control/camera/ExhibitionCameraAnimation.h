#pragma once

#include <string>

#include "engine/draw/Camera.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// The camera of a showcase. It hangs on a node of a camera flight, or of the model that is shown.
class ExhibitionCameraAnimation final : public engine::Component {
public:
    /// Plays the flight "ResFile/Camera/" + `name`, from its node "Camera001".
    void PlayCameraAnimation(const std::string& name);
    /// Puts the camera on the model's node for that index: "Player01_Camera" for 1.
    void PlayCameraAnimation(const engine::SceneObject& model, int idx);
    /// Takes the camera off a model, or brings a flight back to its beginning.
    void ResetCameraAnimation();
    /// Gives the camera the post-processing profile that the scripts name for the index.
    void OnLoadPostProcessing(int idx) const;

    engine::Handle<engine::Camera> m_Camera;

private:
    void HangCamera(engine::Transform& node, engine::Vector3 position, float yawDegrees,
                    float fieldOfView) const;

    engine::Handle<engine::SceneObject> flight_;
    bool isOnModel_ = false;
};

/// On a camera flight: destroys it when the camera has left it.
class ExhibitionCameraAnimationSuicide final : public engine::Component {
public:
    void OnFrame() override;
};

}  // namespace game
