#pragma once

#include "engine/anim/StateMachine.h"

namespace game {

/// The parameters of the actors' state machines, by hash. Scripts may overwrite them.
struct AnimatorDefine {
    static constexpr const char* String_Attack = "attack";
    static constexpr const char* String_Skill = "skill";
    static constexpr const char* String_Jumpend = "jumpend";

    static inline int Bool_Move = engine::StateMachine::Hash("move");
    static inline int Bool_Jump = engine::StateMachine::Hash("jump");
    static inline int Bool_Battle = engine::StateMachine::Hash("battle");
    static inline int Bool_Ride = engine::StateMachine::Hash("ride");
    static inline int Bool_Die = engine::StateMachine::Hash("die");
    static inline int Bool_Mixed = engine::StateMachine::Hash("mixed");
    static inline int Trigger_Idle = engine::StateMachine::Hash("idle");
    static inline int Trigger_Run = engine::StateMachine::Hash("run");
    static inline int Trigger_RideJump = engine::StateMachine::Hash("ridejump");
    static inline int Int_Skill = engine::StateMachine::Hash(String_Skill);
    static inline int Int_Attack = engine::StateMachine::Hash(String_Attack);
    static inline int Int_RideIdle = engine::StateMachine::Hash("rideidle");
    static inline int Int_RideRun = engine::StateMachine::Hash("riderunint");
    static inline int Int_RideJump = engine::StateMachine::Hash("ridejumpint");
    static inline int Trigger_Collect = engine::StateMachine::Hash("caiji");
};

}  // namespace game
