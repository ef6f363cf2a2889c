#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/lua/Lua.h"

namespace game {

/// What the code of the hot-update module asks about its own classes. They are those of the load
/// that is in use.
class ILHelper {
public:
    static std::vector<std::shared_ptr<engine::LuaTable>> GetILTypes();
    /// Throws for a class that the module does not have.
    static std::shared_ptr<engine::LuaTable> GetILType(const std::string& typeStr);
    /// A new object, made without arguments.
    static std::shared_ptr<engine::LuaTable> PType_CreateInstance(const std::string& typeName);
};

}  // namespace game
