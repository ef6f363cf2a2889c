#pragma once

#include "control/movement/states/MovementState.h"

namespace game {

/// Standing: decides what comes next. In a dungeon it starts auto battle after a long idle time.
class StaticState final : public MovementState {
public:
    explicit StaticState(Movement& movement) : MovementState(StateID::KeepStatic, movement) {}

    void Reason() override;
    void Act() override;
};

}  // namespace game
