#include "control/movement/states/StaticState.h"

#include "combat/auto/AutoBattleMgr.h"
#include "combat/commands/ActionFacade.h"
#include "control/camera/FbxCameraAnimation.h"
#include "control/movement/Movement.h"
#include "control/player/PlayerMoveControl.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/base/Time.h"
#include "script/queries/FuncIdDefine.h"
#include "world/map/GameSceneManager.h"

namespace game {

void StaticState::Reason() {
    if (IsLocked()) return SendFindRoadOver();
    if (IsSteered()) {
        Perform(Transition::Manual);
        return SendFindRoadOver();
    }
    const AutoBattleMgr& autoBattle = AutoBattleMgr::Instance();
    if (autoBattle.AutoBattleState()) SendFindRoadOver();
    if (!HasPath()) return;
    Perform(Transition::Seeker);
    if (autoBattle.AutoBattleState()) return SendFindRoadOver();
    EventConnLua::Instance().SendEvent(EventNameDefine::EVENT_OPEN_FIND_ROAD);
}

void StaticState::Act() {
    // A lock that ended the steering has left the direction, which would be reported as a run.
    movement_.mVariables.mMoveForward = engine::Vector3(0);

    PlayerMoveControl& player = Player();
    if (FbxCameraAnimation::IsAnyAnimating() || !GameSceneManager::Instance().IsDungeon() ||
        player.isDie() || AutoBattleMgr::Instance().AutoBattleState() ||
        PlayerInfoMgr::Instance().getSceneProp(FuncIdDefine::SP_scene_cancel_guaji) > 0) {
        return;
    }
    player.m_fDuplicateSceneAutoAttackTime += engine::Time::Frame();
    if (player.m_fDuplicateSceneAutoAttackTime < player.m_fDuplicateSceneAutoAttackTotalTime)
        return;
    ActionFacade::Super_StopCmd(/*allCmd=*/true);
    ActionFacade::ChangeGuajiState(true, /*clearCmd=*/false, /*notify=*/true, /*force=*/true);
    player.m_fDuplicateSceneAutoAttackTime = 0;
}

}  // namespace game
