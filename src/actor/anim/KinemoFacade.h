#pragma once

#include <string_view>

namespace engine {
class StateMachine;
}

namespace game {

/// Operations on a bare state machine, which may be null. Ids are hashes of names.
class KinemoFacade {
public:
    /// 0 for the empty name.
    static int StringToHash(std::string_view name);
    static void PlayMixedAnimByKinemo(engine::StateMachine* machine, int animId);
    static void SetAnimBool(engine::StateMachine* machine, int animId, bool state);
    static void SetAnimInteger(engine::StateMachine* machine, int animId, int value);
    static void SetAnimTrigger(engine::StateMachine* machine, int animId);
    static void PlayClip(engine::StateMachine* machine, int animId);
    /// Makes what was set or played take effect in this frame.
    static void ResetProcess(engine::StateMachine* machine);
};

}  // namespace game
