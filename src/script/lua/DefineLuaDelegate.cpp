/*
 * Finds fields in the scripts' global tables, and instantiates GetFunc for the callback types of
 * GAME_SCRIPT_CALLBACKS, so that code including just the header can link to it.
 */
#include "script/lua/DefineLuaDelegate.h"

#include "engine/scene/SceneObject.h"
#include "script/lua/LuaComponent.h"
#include "script/lua/ScriptCalls.h"

namespace game {

engine::Value DefineLuaDelegate::FindField(const char* tableName, const char* fieldName) {
    const engine::Value global = LuaComponent::GetLuaVariables(tableName);
    const auto* table = global.If<LuaTable>();
    // A global of another kind than a table counts as missing.
    return table != nullptr ? (*table)->Get(fieldName) : engine::Value();
}

#define CALLBACK(name, ...) \
    template void DefineLuaDelegate::GetFunc(const char*, const char*, callback::name&);
GAME_SCRIPT_CALLBACKS(CALLBACK)
#undef CALLBACK

}  // namespace game
