#pragma once

namespace engine {
class SceneObject;
}

namespace game {

class Ghost;

/// Calls the hot-update module for a projectile. For any other actor nothing happens, and the
/// answer is 0.
class GhostFlyingObjFacade {
public:
    static void SetFlyingObjOwner(Ghost* ghostFlyingObj, engine::SceneObject* owner, int skillId);
    /// In seconds.
    static float GetFlyingObjLifeTime(Ghost* ghostFlyingObj);
};

}  // namespace game
