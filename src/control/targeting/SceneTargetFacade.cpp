#include "control/targeting/SceneTargetFacade.h"

#include "actor/Ghost.h"
#include "script/hotfix/HotfixStatic.h"
#include "script/hotfix/ILDefine.h"

namespace game {

namespace {

constexpr const char* kClass = ILDefine::ILClassName_SceneTargetFacade;

}  // namespace

void SceneTargetFacade::ResetSceneTargetInfo(Ghost* ghost) {
    CallHotfixStatic<void>(kClass, ILDefine::ILFuncName_SceneTargetFacade_ResetSceneTargetInfo,
                           ghost);
}

void SceneTargetFacade::ResetSceneTargetPos(Ghost* ghost) {
    CallHotfixStatic<void>(kClass, ILDefine::ILFuncName_SceneTargetFacade_ResetSceneTargetPos,
                           ghost);
}

bool SceneTargetFacade::CheckSceneTarget(Ghost* ghost) {
    return CallHotfixStatic<bool>(kClass, ILDefine::ILFuncName_SceneTargetFacade_CheckSceneTarget,
                                  ghost);
}

void SceneTargetFacade::DectectTargetInfo(Ghost* ghost) {
    CallHotfixStatic<void>(kClass, ILDefine::ILFuncName_SceneTargetFacade_DectectTargetInfo, ghost);
}

}  // namespace game
