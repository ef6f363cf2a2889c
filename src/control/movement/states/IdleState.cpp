#include "control/movement/states/IdleState.h"

namespace game {

void IdleState::Reason() {
    if (IsLocked() || IsSteered() || HasPath()) {
        Perform(Transition::Static);
    } else {
        SendFindRoadOver();
    }
}

}  // namespace game
