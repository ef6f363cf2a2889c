#pragma once

#include "control/movement/states/MovementState.h"

namespace game {

/// Waits until there is a reason to stand or move. No rule of the client leads here.
class IdleState final : public MovementState {
public:
    explicit IdleState(Movement& movement) : MovementState(StateID::IdleSearch, movement) {}

    void Reason() override;
    void Act() override {}
};

}  // namespace game
