#pragma once

#include "script/lua/DefineLuaDelegate.h"

namespace game {

class GhostBase;

/// The actor that the scripts choose as the next target, or null. Whoever calls these includes
/// script/lua/ScriptCalls.h.
class LuaFindTargetMediator {
    static constexpr const char* kTable = "FindTargetExt";
    using Choice = ScriptCall<engine::Delegate<GhostBase*()>>;

public:
    static inline Choice AutoNearestGhost{kTable, "AutoNearestGhost"};
    static inline Choice TabSelectGhost{kTable, "TabSelectGhostFunc"};
};

}  // namespace game
