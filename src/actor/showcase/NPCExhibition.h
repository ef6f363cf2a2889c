#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// On a non-player character: shows it close up through a camera of its own, in place of the
/// world's camera and the head titles.
class NPCExhibition final : public engine::Component {
public:
    /// The camera slides to `distance` before the character and `altitude` above its feet, and
    /// looks down by `angle` degrees. A second call only moves it.
    void Move(float distance, float altitude, float angle);
    void Restore();
    void OnDestroyed() override {
        if (camera_) Restore();  // else the world may be hidden for another reason
    }

private:
    engine::Handle<engine::SceneObject> camera_;
};

}  // namespace game
