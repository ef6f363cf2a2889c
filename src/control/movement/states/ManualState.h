#pragma once

#include "control/movement/states/MovementState.h"

namespace game {

/// Steering by the joystick, which overrides paths, queued skills and behaviour commands.
class ManualState final : public MovementState {
public:
    explicit ManualState(Movement& movement) : MovementState(StateID::ReactionManual, movement) {}

    void DoBeforeEntering() override;
    void DoBeforeLeaving() override;
    void Reason() override;
    void Act() override;
};

}  // namespace game
