/*
 * Gives C++ callers the guild name through one call into the script table GuildMediator.
 */
#pragma once

#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// The player's guild.
class LuaGuildMediator {
    static constexpr const char* kTable = "GuildMediator";

public:
    static inline ScriptCall<callback::FuncStringWithNone> GetGuildName{kTable, "GetGuildName", ""};
};

}  // namespace game
