#include "actor/bridge/ExtFacade.h"

#include "script/lua/ScriptCalls.h"

namespace game {

void ExtFacade::onScenePropChanged(std::int32_t prop, std::int64_t data) {
    scenePropChange_(prop, data);
    if (onScenePropChangedFunc) onScenePropChangedFunc.Invoke(prop, data);
}

void ExtFacade::OnScenePropStrCHanged(std::int32_t prop, const std::string& data) {
    scenePropStrChange_(prop, data);
    if (OnScenePropStrCHangedFunc) OnScenePropStrCHangedFunc.Invoke(prop, data);
}

}  // namespace game
