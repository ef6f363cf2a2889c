#include "control/movement/states/FSMSystem.h"

#include <fmt/format.h>

#include "actor/Ghost.h"
#include "actor/bridge/ExtFacade.h"
#include "core/util/Debuger.h"

namespace game {

FSMSystem::FSMSystem(Ghost* ghost) : ghost_(ghost) {}

void FSMSystem::AddState(std::unique_ptr<FSMState> state) {
    if (!state) {
        Debuger::LogError("FSM ERROR: Null reference is not allowed");
        return;
    }
    if (Find(state->ID()) != nullptr) {
        Debuger::LogError(fmt::format(
            "FSM ERROR: Impossible to add state {} because state has already been added",
            NameOf(state->ID())));
        return;
    }
    if (states_.empty()) {
        current_ = state.get();
        currentId_ = state->ID();
    }
    states_.push_back(std::move(state));
}

void FSMSystem::PerformTransition(Transition trans) {
    if (trans == Transition::NullTransition) {
        Debuger::LogError("FSM ERROR: NullTransition is not allowed for a real transition");
        return;
    }
    FSMState* next = current_ != nullptr ? Find(current_->GetOutputState(trans)) : nullptr;
    if (next == nullptr) return;
    currentId_ = next->ID();
    current_->DoBeforeLeaving();
    current_ = next;
    current_->DoBeforeEntering();
    ExtFacade::Instance().onMoveStateChange(ghost_.get(), static_cast<int>(trans));
}

FSMState* FSMSystem::Find(StateID id) const {
    for (const auto& state : states_) {
        if (state->ID() == id) return state.get();
    }
    return nullptr;
}

}  // namespace game
