/*
 * Reads settings from the scripts and falls back to a default, which it also records in their
 * table.
 */
#include "script/mediators/LuaSystemSettingManager.h"

#include "script/lua/CallOrThrow.h"
#include "script/lua/LuaComponent.h"

namespace game {

callback::Table LuaSystemSettingManager::GetSystemSettingConfigDataTable() {
    // Only a table that was found is kept; after a null result the next call asks again.
    if (!table_) table_ = CallOrThrow<getTable_>();
    return table_;
}

std::string LuaSystemSettingManager::GetSystemSettingsConfigData(std::int32_t key,
                                                                 const std::string& defaultValue) {
    if (!getData_.IsThere()) return defaultValue;
    const callback::MaybeText value = CallOrThrow<getData_>(key, defaultValue);
    if (value && !value->empty()) return *value;

    callback::Table table = GetSystemSettingConfigDataTable();
    if (!table) {
        table = LuaComponent::luaEnv().NewTable();
        SetSystemSettingConfigDataTable(table);
    }
    // An entry that already has a text is left alone; the default fills only an empty one.
    if (table->Get(key).Text().empty()) table->Set(key, defaultValue);
    return defaultValue;
}

}  // namespace game
