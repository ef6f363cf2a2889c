#include "actor/bridge/GhostPetFacade.h"

#include "actor/bridge/HotfixActorCall.h"
#include "script/hotfix/ILDefine.h"

namespace game {
namespace {

constexpr const char* kClass = ILDefine::ILClassName_GhostPetFacade;

}  // namespace

int GhostPetFacade::GetPetOwnerEid(Ghost* ghost) {
    return CallForHotfixActor<int>(kClass, ILDefine::ILFuncName_GhostPetFacade_GetPetOwnerEid,
                                   ghost);
}

void GhostPetFacade::RefreshAtkSpeed(Ghost* ghost) {
    CallForHotfixActor(kClass, ILDefine::ILFuncName_GhostPetFacade_RefreshPetAtkSpeed, ghost);
}

}  // namespace game
