/*
 * Resolves dotted names to numbers by walking the scripts' global tables, and keeps the results in
 * a map that later calls read first.
 */
#include "script/queries/FuncIDMgr.h"

#include "engine/base/Text.h"
#include "script/lua/LuaComponent.h"

namespace game {

std::int16_t FuncIDMgr::GetFuncID(std::string_view Key) {
    const auto known = funcId_.find(Key);
    return known != funcId_.end() ? known->second : GetFuncIDFromLua(Key);
}

std::int16_t FuncIDMgr::GetFuncIDFromLua(std::string_view name) {
    engine::Value value = LuaComponent::luaEnv().Globals();
    for (const std::string_view part : engine::Split(name, '.')) {
        const auto* table = value.If<LuaTable>();
        // A step into something that is no table gives null, so a missing table ends in the same
        // error as a missing entry.
        value = table != nullptr ? (*table)->Get(part) : engine::Value();
    }
    if (value.IsNull()) {
        throw engine::BadValue("can not assign nil to the function id " + std::string(name));
    }
    // The right side is evaluated first, so a conversion that throws leaves no entry behind.
    return funcId_[std::string(name)] = value.Number<std::int16_t>();
}

}  // namespace game
