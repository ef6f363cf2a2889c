#pragma once

namespace engine {
class SceneObject;
}

namespace game {

class Ghost;

/// Calls the hot-update module for an NPC. For any other actor nothing happens, and the answer is
/// 0.
class GhostNPCFacade {
public:
    static void PlayerIdle2Anim(Ghost* ghostNPC);
    /// Shows the quest mark.
    static void AddTaskStateModle(Ghost* ghostNPC);
    /// How near the player must be to talk to it, in world units.
    static float CheckNpcDis(Ghost* ghostNPC);
    static void SetNpcModel(Ghost* ghostNPC, engine::SceneObject* model);
};

}  // namespace game
