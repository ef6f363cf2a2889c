#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"

namespace engine {
class StateMachine;
}

namespace game {

struct PlayerInfo;

/// Shows a character outside the world, in a window or a cutscene. A figure that rests in "idle2"
/// shows off now and then.
class CharacterExhibition final : public engine::Component {
public:
    /// Replaces the figure by an instance of the actor template `name`, below "ResFile/". It is
    /// dressed as the record says, or as the local player when that is null.
    void SetPlayerModel(const std::string& name, const std::shared_ptr<PlayerInfo>& playerInfo,
                        bool isUI);
    void SetPlayerModelUI(const std::string& name, const std::shared_ptr<PlayerInfo>& playerInfo);
    /// Plays the entrance, during which the figure cannot be turned.
    void Appear();
    /// By `-delta` degrees.
    void RotatePlayerContainer(float delta);
    engine::SceneObject* PlayerContainer() const;
    void OnFrame() override;

    /// Real seconds between two animations.
    float idle2ShowTime = 10;

private:
    void ModelLoad(engine::SceneObject* body);
    engine::StateMachine* Animator() const;

    engine::Handle<engine::SceneObject> container_;
    bool canDrag_ = true;
    float restingSince_ = 0;  // real time
};

}  // namespace game
