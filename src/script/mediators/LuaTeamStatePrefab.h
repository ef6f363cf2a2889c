#pragma once

#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// The state of the team in a window, drawn by the scripts. The texts that come back mean nothing.
class LuaTeamStatePrefab {
    static constexpr const char* kTable = "TeamStatePrefab";

public:
    static inline ScriptCall<callback::FuncWithTrans> InitPrefabe{kTable, "InitPrefabe"};
    static inline ScriptCall<callback::FuncWithTrans> ClearPrefabe{kTable, "ClearPrefabe"};
};

}  // namespace game
