#include "actor/bridge/SummonMgrFacade.h"

#include "actor/GhostBase.h"
#include "script/hotfix/HotfixStatic.h"
#include "script/hotfix/ILDefine.h"

namespace game {

namespace {

constexpr const char* kClass = ILDefine::ILClassName_SummonMgrFacade;

}  // namespace

void SummonMgrFacade::DelSummonById(std::int32_t eid) {
    CallHotfixStatic(kClass, ILDefine::ILFuncName_SummonMgrFacade_DelSummonById, eid);
}

bool SummonMgrFacade::ContainSummonById(std::int32_t eid) {
    return CallHotfixStatic<bool>(kClass, ILDefine::ILFuncName_SummonMgrFacade_ContainSummonById,
                                  eid);
}

GhostBase* SummonMgrFacade::GetSummonById(std::int32_t eid) {
    return CallHotfixStatic<GhostBase*>(kClass, ILDefine::ILFuncName_SummonMgrFacade_GetSummonById,
                                        eid);
}

}  // namespace game
