#include "actor/anim/KinemoFacade.h"

#include "actor/anim/AnimatorDefine.h"

namespace game {

using engine::StateMachine;

int KinemoFacade::StringToHash(std::string_view name) {
    return name.empty() ? 0 : StateMachine::Hash(name);
}

void KinemoFacade::PlayMixedAnimByKinemo(StateMachine* machine, int animId) {
    SetAnimBool(machine, AnimatorDefine::Bool_Mixed, true);
    SetAnimTrigger(machine, animId);
}

void KinemoFacade::SetAnimBool(StateMachine* machine, int animId, bool state) {
    if (machine != nullptr) machine->SetBool(animId, state);
}

void KinemoFacade::SetAnimInteger(StateMachine* machine, int animId, int value) {
    if (machine != nullptr) machine->SetInt(animId, value);
}

void KinemoFacade::SetAnimTrigger(StateMachine* machine, int animId) {
    if (machine != nullptr) machine->SetTrigger(animId);
}

void KinemoFacade::PlayClip(StateMachine* machine, int animId) {
    if (machine != nullptr) machine->Play(animId);
}

void KinemoFacade::ResetProcess(StateMachine* machine) {
    if (machine != nullptr) machine->Advance(0);
}

}  // namespace game
