#include "control/movement/states/ManualState.h"

#include "combat/auto/AutoBattleMgr.h"
#include "combat/commands/ActionFacade.h"
#include "control/movement/Movement.h"
#include "control/player/PlayerMoveControl.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "engine/base/Time.h"
#include "world/map/GameSceneManager.h"

namespace game {

void ManualState::DoBeforeEntering() {
    Player().GhostManualOperReaction(ManualOperType::Move);
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_PLAYER_CONTROL_MOVE_MANUAL);
    movement_.ClearFollowPath();
}

void ManualState::DoBeforeLeaving() {
    movement_.moveVel(engine::Vector3(0));
    movement_.ClearFollowPath();
}

void ManualState::Reason() {
    if (IsSteered()) return;
    Perform(Transition::Static);
    SendFindRoadOver();
}

void ManualState::Act() {
    PlayerMoveControl& player = Player();
    const MovementVariables& variables = movement_.mVariables;
    AutoBattleMgr& autoBattle = AutoBattleMgr::Instance();

    movement_.moveVel(variables.ManualDir);
    player.saveSkillIdx.clear();
    ActionFacade::Super_StopCmd(/*allCmd=*/true);
    if (autoBattle.AutoBattleState()) autoBattle.ChangeAutoBattleManualState(true);
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_CHANGE_CAN_OPEN_NPC_WINDOW_STATE, -1);
    movement_.ChangedToRunAnim();
    movement_.MovePos(variables.mMoveForward, engine::Time::Frame() * variables.MoveSpeed);
    if (!autoBattle.AutoBattleState() && GameSceneManager::Instance().IsDungeon()) {
        player.m_fDuplicateSceneAutoAttackTime = 0;
    }
}

}  // namespace game
