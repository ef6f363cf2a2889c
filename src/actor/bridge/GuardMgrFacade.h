#pragma once

namespace engine {
class SceneObject;
}

namespace game {

/// The guard that the hot-update module lets follow the local player.
class GuardMgrFacade {
public:
    /// Null when the player has none.
    static engine::SceneObject* GetGuardObject();
};

}  // namespace game
