#pragma once

#include <memory>
#include <vector>

#include "control/movement/states/FSMState.h"
#include "engine/base/Object.h"

namespace game {

class Ghost;

/// The move state machine of an actor. Each change is reported through
/// `ExtFacade::onMoveStateChange`.
class FSMSystem {
public:
    explicit FSMSystem(Ghost* ghost);

    /// The first one becomes the current state, without its entering hook.
    void AddState(std::unique_ptr<FSMState> state);
    /// A transition that the current state does not have is ignored.
    void PerformTransition(Transition trans);

    /// Null until a state is added.
    FSMState* CurrentState() const { return current_; }
    StateID CurrentStateID() const { return currentId_; }

private:
    FSMState* Find(StateID id) const;

    engine::Handle<Ghost> ghost_;
    std::vector<std::unique_ptr<FSMState>> states_;
    FSMState* current_ = nullptr;
    StateID currentId_ = StateID::NullStateID;  // already the new one while the old state is left
};

}  // namespace game
