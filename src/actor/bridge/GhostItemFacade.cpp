#include "actor/bridge/GhostItemFacade.h"

#include "actor/bridge/HotfixActorCall.h"
#include "script/hotfix/ILDefine.h"

namespace game {
namespace {

constexpr const char* kClass = ILDefine::ILClassName_GhostItemFacade;

}  // namespace

void GhostItemFacade::HandleFetch(Ghost* ghostItem) {
    CallForHotfixActor(kClass, ILDefine::ILFuncName_GhostItemFacade_HandleFetch, ghostItem);
}

void GhostItemFacade::SetPickMsgState(Ghost* ghostItem, bool state) {
    CallForHotfixActor(kClass, ILDefine::ILFuncName_GhostItemFacade_SetPickMsgState, ghostItem,
                       state);
}

int GhostItemFacade::GetItemId(Ghost* ghostItem) {
    return CallForHotfixActor<int>(kClass, ILDefine::ILFuncName_GhostItemFacade_GetItemId,
                                   ghostItem);
}

}  // namespace game
