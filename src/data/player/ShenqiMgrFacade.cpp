#include "data/player/ShenqiMgrFacade.h"

#include <memory>

#include "script/hotfix/HotfixBase.h"
#include "script/hotfix/ILDefine.h"
#include "script/hotfix/ILMethodHelper.h"

namespace game {

void ShenqiMgrFacade::Clear() {
    if (!HotfixBase::Instance().appDomain()) return;
    std::shared_ptr<IStaticMethod> clear;
    try {
        clear = ILMethodHelper::GetILStaticMethod(ILDefine::ILClassName_ShenqiMgrFacade,
                                                  ILDefine::ILFuncName_ShenqiMgrFacade_Clear, 0);
    } catch (const engine::LuaError&) {
        return;  // the module has no such class
    }
    if (clear->HasMethod()) clear->Run();
}

}  // namespace game
