#pragma once

namespace engine {
class SceneObject;
}

namespace game {

class Ghost;

/// Reaches the `AutoSelectTarget` of an actor. Nothing happens without the actor or the component.
class AutoSelectTargetFacade {
public:
    static void SetTarget(Ghost* ghost, engine::SceneObject* target);
    /// Selects the next target.
    static void ChangeTarget(Ghost* ghost);
    static void SetNearestTarget(Ghost* ghost);
    static bool NeedFindNewTarget(Ghost* ghost);
    /// Asks the scripts whether the local player may attack that player.
    static bool CheckOtherTargetAutoSel(Ghost* ghost);
};

}  // namespace game
