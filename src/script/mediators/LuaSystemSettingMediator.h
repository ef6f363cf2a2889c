#pragma once

#include "script/lua/DefineLuaDelegate.h"

namespace game {

class GhostBase;

/// Shows or hides what belongs to other players, as the settings say now. Returns the actor that
/// the scripts give back, or null. Whoever calls these includes script/lua/ScriptCalls.h.
class LuaSystemSettingMediator {
    static constexpr const char* kTable = "SystemSettingMediator";
    using Change = ScriptCall<engine::Delegate<GhostBase*()>>;

public:
    static inline Change ChangeHeadTitleState{kTable, "ResetHeadTitleState"};
    static inline Change ChangeGuildNameState{kTable, "ResetGuildNameState"};
    static inline Change ChangePetShowState{kTable, "SetPetsShowState"};
    static inline Change ChangeWingShowState{kTable, "ResetWingsState"};
};

}  // namespace game
