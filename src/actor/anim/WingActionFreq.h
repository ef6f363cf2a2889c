#pragma once

#include <memory>

#include "engine/scene/Component.h"

namespace engine {
class ClipPlayer;
}

namespace game {

class AnimatorHelper;

/// On a wing model: keeps its clips in step with the clip that the wearer plays. The wearer's
/// normalised time is taken as seconds, so a wing clip of one second follows it exactly. The wearer
/// is chosen once, at the start.
class WingActionFreq final : public engine::Component {
public:
    void OnStarted() override;
    void OnFrame() override;

    /// What tells the wearer's clip; null without a wearer, and while there is no local player.
    std::shared_ptr<AnimatorHelper> getAnimatorHelper() const;
    /// The nearest object at or above `go` that has a `GhostBase`; never a root.
    engine::SceneObject* findGhostParent(engine::SceneObject* go) const;

private:
    engine::Handle<engine::ClipPlayer> wings_;
    std::shared_ptr<AnimatorHelper> wearer_;
};

}  // namespace game
