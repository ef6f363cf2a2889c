#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace game {

/// Lets the particles of a piece of the map rest while the quality is low: the objects that emit
/// them are switched off, and on again afterwards.
class SceneParticles final : public engine::Component {
public:
    /// Does nothing for an object without particles.
    static void Watch(engine::SceneObject& object);

private:
    void FollowQuality();

    std::vector<engine::Handle<engine::SceneObject>> resting_;  // only what this has switched off
};

}  // namespace game
