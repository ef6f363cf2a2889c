#pragma once

#include "control/movement/states/FSMState.h"

namespace game {

class Movement;
class PlayerMoveControl;

/// The base of the local player's four move states.
class MovementState : public FSMState {
protected:
    MovementState(StateID id, Movement& movement) : FSMState(id), movement_(movement) {}

    PlayerMoveControl& Player() const;
    bool IsLocked() const;
    bool IsSteered() const;
    bool HasPath() const;
    void Perform(Transition trans) const;
    /// Tells the scripts to hide their "finding the way" sign.
    static void SendFindRoadOver();

    Movement& movement_;  // owns the machine
};

}  // namespace game
