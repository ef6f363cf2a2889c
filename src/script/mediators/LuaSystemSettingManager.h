#pragma once

#include <cstdint>
#include <string>

#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// The settings of the automatic battle, which the scripts keep and save as texts by number.
class LuaSystemSettingManager {
    static constexpr const char* kTable = "SystemSettingsManager";

public:
    // clang-format off
    static inline ScriptCall<callback::FuncWithIntString> SetSystemSettingsConfigData{kTable, "SetSystemSettingsConfigData"};
    static inline ScriptCall<callback::FuncWithNone>      SaveSystemSettingsConfigData{kTable, "saveAutoBattleSettingsConfigData"};
    static inline ScriptCall<callback::FuncWithTable>     SetSystemSettingConfigDataTable{kTable, "SetSystemSettingsConfigDataTable"};
    // clang-format on

    /// The scripts' own table, so that a change here is one there; null while they have none.
    static callback::Table GetSystemSettingConfigDataTable();

    /// A setting that the player has never made takes the default, and keeps it.
    static std::string GetSystemSettingsConfigData(std::int32_t key,
                                                   const std::string& defaultValue);

private:
    // clang-format off
    static inline ScriptCall<callback::FuncTableWithNone>       getTable_{kTable, "GetSystemSettingsConfigDataTable"};
    static inline ScriptCall<callback::FuncStringWithIntString> getData_{kTable, "GetSystemSettingsConfigData"};
    // clang-format on
    static inline callback::Table table_;  // once the scripts gave it
};

}  // namespace game
