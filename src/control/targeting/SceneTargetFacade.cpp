#include "control/targeting/SceneTargetFacade.h"

#include "actor/Ghost.h"
#include "script/hotfix/ILDefine.h"
#include "script/hotfix/ILMethodHelper.h"

namespace game {

namespace {

/// Returns `neutral` without a module.
engine::Value Forward(const char* method, Ghost* ghost, engine::Value neutral = {}) {
    const auto handle =
        ILMethodHelper::GetILStaticMethod(ILDefine::ILClassName_SceneTargetFacade, method, 1);
    return handle ? handle->Run(ghost) : std::move(neutral);
}

}  // namespace

void SceneTargetFacade::ResetSceneTargetInfo(Ghost* ghost) {
    Forward(ILDefine::ILFuncName_SceneTargetFacade_ResetSceneTargetInfo, ghost);
}

void SceneTargetFacade::ResetSceneTargetPos(Ghost* ghost) {
    Forward(ILDefine::ILFuncName_SceneTargetFacade_ResetSceneTargetPos, ghost);
}

bool SceneTargetFacade::CheckSceneTarget(Ghost* ghost) {
    const engine::Value answer =
        Forward(ILDefine::ILFuncName_SceneTargetFacade_CheckSceneTarget, ghost, false);
    if (const bool* result = answer.If<bool>()) return *result;
    throw engine::BadValue("CheckSceneTarget did not return a bool");
}

void SceneTargetFacade::DectectTargetInfo(Ghost* ghost) {
    Forward(ILDefine::ILFuncName_SceneTargetFacade_DectectTargetInfo, ghost);
}

}  // namespace game
