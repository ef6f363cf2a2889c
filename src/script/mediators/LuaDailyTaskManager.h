#pragma once

#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// The daily tasks of the scripts.
class LuaDailyTaskManager {
    static constexpr const char* kTable = "DailyDataManager";

public:
    // clang-format off
    static inline ScriptCall<callback::FuncTableWithInt> GetDailyTaskDataById{kTable, "GetDailyTaskDataById"};
    // clang-format on
};

}  // namespace game
