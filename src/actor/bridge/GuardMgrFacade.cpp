#include "actor/bridge/GuardMgrFacade.h"

#include "engine/scene/SceneObject.h"
#include "script/hotfix/HotfixStatic.h"
#include "script/hotfix/ILDefine.h"

namespace game {

engine::SceneObject* GuardMgrFacade::GetGuardObject() {
    return CallHotfixStatic<engine::SceneObject*>(
        ILDefine::ILClassName_GuardMgrFacade, ILDefine::ILFuncName_GuardMgrFacade_GetGuardObject);
}

}  // namespace game
