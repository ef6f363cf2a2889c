#include "actor/bridge/GhostFlyingObjFacade.h"

#include "actor/bridge/HotfixActorCall.h"
#include "script/hotfix/ILDefine.h"

namespace game {
namespace {

constexpr const char* kClass = ILDefine::ILClassName_GhostFlyingObjFacade;

}  // namespace

void GhostFlyingObjFacade::SetFlyingObjOwner(Ghost* ghostFlyingObj, engine::SceneObject* owner,
                                             int skillId) {
    CallForHotfixActor(kClass, ILDefine::ILFuncName_GhostFlyingObjFacade_SetFlyingObjOwner,
                       ghostFlyingObj, owner, skillId);
}

float GhostFlyingObjFacade::GetFlyingObjLifeTime(Ghost* ghostFlyingObj) {
    return CallForHotfixActor<float>(
        kClass, ILDefine::ILFuncName_GhostFlyingObjFacade_GetFlyingObjLifeTime, ghostFlyingObj);
}

}  // namespace game
