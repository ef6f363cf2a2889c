#pragma once

#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// What the scripts know of the player.
class LuaPlayerMediator {
    static constexpr const char* kTable = "PlayerMediator";

public:
    // clang-format off
    static inline ScriptCall<callback::FuncStringWithInt> GetPlayerLvStr{kTable, "GetPlayerLvStr"};
    static inline ScriptCall<callback::FuncBoolWithInt>   GetGeneDeduction{kTable, "GetGeneDeduction"};
    static inline ScriptCall<callback::FuncIntWithInt>    GetCombatProp{kTable, "GetCombatProp"};
    static inline ScriptCall<callback::FuncLongWithInt>   GetEntityProp{kTable, "GetEntityProp"};
    // clang-format on
};

}  // namespace game
