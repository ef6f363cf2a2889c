#include "update/chain/ScriptInitStep.h"

#include "actor/registry/GhostMgr.h"
#include "combat/hits/HPFlyNumMgr.h"
#include "combat/skills/SkillControl.h"
#include "combat/skills/SkillManager.h"
#include "control/camera/FbxCameraAnimation.h"
#include "core/events/EventMgr.h"
#include "core/frame/GameManager.h"
#include "core/frame/Manager.h"
#include "core/time/TimersManager.h"
#include "engine/scene/SceneObject.h"
#include "net/socket/NetManager.h"
#include "render/effects/EffectMgr.h"
#include "resource/preload/AssetBundleRelyTableStep.h"
#include "script/hotfix/HotfixBase.h"
#include "script/lua/GlobalManager.h"
#include "script/lua/LuaPreLoadStep.h"
#include "session/GameMain.h"
#include "session/Global.h"
#include "session/StoryManager.h"
#include "ui/framework/pointer/DrawSafeArea.h"
#include "ui/framework/windows/UIAsyncManager.h"
#include "ui/framework/windows/UIController.h"
#include "ui/framework/windows/UIRootManager.h"
#include "ui/framework/windows/UIServer.h"
#include "world/map/GameMapManager.h"
#include "world/map/GameSceneManager.h"

namespace game {

namespace {

void RunSubStep(std::int32_t subStep) {
    engine::SceneObject& root = Global::Instance().Owner();
    switch (subStep) {
        case 0:
            GameManager::Instance().Init({&EventMgr::Instance(), &UIController::Instance(),
                                          &DataManager::Instance(), &GlobalManager::Instance(),
                                          &SkillManager::Instance(), &UIAsyncManager::Instance(),
                                          &GameSceneManager::Instance(), &SkillControl::Instance(),
                                          &HPFlyNumMgr::Instance()});
            break;
        case 1:
            // In this order each frame reads the server's messages before the session runs.
            root.Add<NetManager>();
            root.Add<GameMain>();
            break;
        case 3:
            root.Add<UIServer>();
            break;
        case 4:
            root.Add<EffectMgr>();
            break;
        case 5:
            root.GetOrAdd<TimersManager>();
            root.Add<FbxCameraAnimation>();
            root.Add<StoryManager>();
            GameMapManager::Instance()->SetEnabled(true);
            break;
        case 6:
            GhostMgr::Instance().SetEnabled(true);
            UIRootManager::Instance().FirstUI().GetOrAdd<DrawSafeArea>().SetEnabled(true);
            break;
        default:
            break;
    }
}

}  // namespace

std::int32_t ScriptInitStep::TotalStep() {
    return WeightOf(eEnvironmentConfigStep::ScriptInitStep);
}

std::int32_t ScriptInitStep::CurStep() {
    const bool isReady = AssetBundleRelyTableStep::Instance().isCompParse() &&
                         LuaPreLoadStep::Instance().isCompAll();
    if (isCompAll_ || !isReady) return nCurStep_;
    // A sub-step that throws is not tried again.
    const std::int32_t subStep = nCurStep_++;
    isCompAll_ = nCurStep_ == TotalStep();
    RunSubStep(subStep);
    HotfixBase::Instance().ApplicationInitialize(subStep);
    return nCurStep_;
}

}  // namespace game
