#pragma once

#include "actor/bridge/ILGhostBaseBridge.h"
#include "script/hotfix/HotfixStatic.h"

namespace game {

/// Calls a static method of a hot-update class with the module's object for that actor. For an
/// actor that has none the result is `R()`.
template <class R = void, class... A>
R CallForHotfixActor(const char* className, const char* funcName, const Ghost* ghost,
                     const A&... arguments) {
    const auto* bridge = dynamic_cast<const ILGhostBaseBridge*>(ghost);
    if (bridge == nullptr || !bridge->ILGhostBase()) return R();
    return CallHotfixStatic<R>(className, funcName, bridge->ILGhostBase().Instance(), arguments...);
}

}  // namespace game
