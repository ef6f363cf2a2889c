#include "world/map/GameSceneManager.h"

#include <fmt/format.h>

#include <utility>

#include "actor/bridge/ExtFacade.h"
#include "core/config/GameConfig.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "net/messages/MessageFields.h"
#include "net/messages/PlayerMessages.h"
#include "script/lua/DefineLuaDelegate.h"
#include "script/queries/FuncIDMgr.h"
#include "script/queries/Query.h"
#include "world/map/ClearAllResLogManager.h"

namespace game {

namespace {

using SceneTest = ScriptCall<callback::FuncBoolWithInt>;

}  // namespace

void GameSceneManager::SetSceneId(std::int32_t mapid) {
    if (mapid == sceneId_) return;
    OnSceneChanged(mapid, std::exchange(sceneId_, mapid));
    const std::int32_t type = QueryInt("onGetMapType", mapid);
    if (std::exchange(sceneType_, type) == type) return;
    EventConnLua::Instance().SendEvent(EventNameDefine::EVENT_CHANGE_SCENE_TYPE_MSG);
}

void GameSceneManager::OnSceneChanged(std::int32_t newScene, std::int32_t oldScene) {
    ExtFacade::Instance().onGameMapChanged(newScene, oldScene);
    ClearAllResLogManager::Instance().oldSceneID = oldScene;
    ClearAllResLogManager::Instance().newSceneID = newScene;
}

bool GameSceneManager::IsMediationMap(std::int32_t nSceneID) {
    static auto& isMediation = *new SceneTest("MapMediator", "IsMediationMap", false);
    return isMediation(nSceneID);
}

bool GameSceneManager::CheckExistSceneRes(std::int32_t nSceneID) {
    static auto& isInstalled = *new SceneTest("MapMediator", "CheckExistSceneRes", true);
    Debuger::PrintLog(fmt::format("进入场景:{}", nSceneID));
    if (GameConfig::Instance().PackageType() != ePackageType::first) return true;
    if (isInstalled(nSceneID)) return true;

    Debuger::PrintLog(fmt::format("不存在场景:{}，返回1号场景", nSceneID));
    Send(MsgFuncDataOperatorRequest{.funcid = FuncIDMgr::Instance().GetFuncID("FuncProp.FlyToMap"),
                                    .datax = 1});
    return false;
}

}  // namespace game
