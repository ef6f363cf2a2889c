#include "actor/bridge/GhostLeapFacade.h"

#include "actor/Ghost.h"
#include "script/hotfix/HotfixStatic.h"
#include "script/hotfix/ILDefine.h"

namespace game {
namespace {

constexpr const char* kClass = ILDefine::ILClassName_GhostLeapFacade;

}  // namespace

void GhostLeapFacade::GhostLeap(Ghost* ghost, int jumpId, const engine::Action& onComp) {
    CallHotfixStatic(kClass, ILDefine::ILFuncName_GhostLeapFacade_GhostLeap, ghost, jumpId, onComp);
}

void GhostLeapFacade::CustomLeap(Ghost* ghost, float x, float y, float ordinate, float time,
                                 const engine::Action& action) {
    CallHotfixStatic(kClass, ILDefine::ILFuncName_GhostLeapFacade_CustomLeap, ghost, x, y, ordinate,
                     time, action);
}

void GhostLeapFacade::GhostLeapStart(Ghost* ghost) {
    CallHotfixStatic(kClass, ILDefine::ILFuncName_GhostLeapFacade_GhostLeapStart, ghost);
}

void GhostLeapFacade::ClearLeapState(Ghost* ghost) {
    CallHotfixStatic(kClass, ILDefine::ILFuncName_GhostLeapFacade_CheckRandomState, ghost);
}

}  // namespace game
