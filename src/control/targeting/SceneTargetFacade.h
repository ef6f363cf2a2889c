#pragma once

namespace game {

class Ghost;

/// Forwards to the hot-update module, which knows where the player has to go in a dungeon.
class SceneTargetFacade {
public:
    static void ResetSceneTargetInfo(Ghost* ghost);
    static void ResetSceneTargetPos(Ghost* ghost);
    /// Throws when the module does not answer with a bool; false without a module.
    static bool CheckSceneTarget(Ghost* ghost);
    static void DectectTargetInfo(Ghost* ghost);
};

}  // namespace game
