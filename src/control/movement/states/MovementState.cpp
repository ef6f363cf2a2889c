#include "control/movement/states/MovementState.h"

#include "control/movement/Movement.h"
#include "control/player/PlayerMoveControl.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"

namespace game {

PlayerMoveControl& MovementState::Player() const { return movement_.playerControl(); }
bool MovementState::IsLocked() const { return !Player().CheckGhostCanMove(); }
bool MovementState::IsSteered() const { return movement_.mVariables.CurInManualOrChangeTo(); }
bool MovementState::HasPath() const { return movement_.mVariables.Path.has_value(); }

void MovementState::Perform(Transition trans) const {
    movement_.mVariables.moveSystem->PerformTransition(trans);
}

void MovementState::SendFindRoadOver() {
    EventConnLua::Instance().SendEvent(EventNameDefine::EVENT_FIND_ROAD_OVER);
}

}  // namespace game
