#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace game {

/// On a mount model: receives the sound and effect events of its clips.
class HorseActionTrigger final : public engine::Component {
public:
    /// A hoofbeat, with its dust; only for the local player's mount.
    void OnSound(const std::string& soundId);
    /// Plays an effect at `effPos`, unless the last one is still there.
    void OnEff(const std::string& effectPath);

    void OnStarted() override;

    bool isMySelf = false;
    engine::Handle<engine::SceneObject> goEff;
    engine::Handle<engine::SceneObject> effPos;
};

}  // namespace game
