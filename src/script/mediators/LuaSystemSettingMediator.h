#pragma once

#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// Shows or hides what belongs to other players, as the settings say now.
class LuaSystemSettingMediator {
    static constexpr const char* kTable = "SystemSettingMediator";
    using Change = ScriptCall<engine::Action>;

public:
    static inline Change ChangeHeadTitleState{kTable, "ResetHeadTitleState"};
    static inline Change ChangeGuildNameState{kTable, "ResetGuildNameState"};
    static inline Change ChangePetShowState{kTable, "SetPetsShowState"};
    static inline Change ChangeWingShowState{kTable, "ResetWingsState"};
};

}  // namespace game
