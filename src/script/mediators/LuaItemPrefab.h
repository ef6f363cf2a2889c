#pragma once

#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// Cells that show an item, filled by the scripts.
class LuaItemPrefab {
    static constexpr const char* kTable = "ItemPrefab";

public:
    // clang-format off
    static inline ScriptCall<callback::FuncWithTransformObjectString2> Config{kTable, "Config"};
    static inline ScriptCall<callback::FuncWithGameObjectActionParam>  AddClickAction{kTable, "AddClickAction"};
    // clang-format on
};

}  // namespace game
