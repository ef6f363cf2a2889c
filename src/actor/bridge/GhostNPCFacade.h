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
    /// The distance to the local player.
    static float CheckNpcDis(Ghost* ghostNPC);
    static void SetNpcModel(Ghost* ghostNPC, engine::SceneObject* model);
};

}  // namespace game
