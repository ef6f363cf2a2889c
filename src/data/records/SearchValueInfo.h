#pragma once

#include <memory>
#include <string>

#include "engine/base/Value.h"
#include "script/lua/LuaComponent.h"

namespace game {

/// A result of a search among the scripts' values.
struct SearchValueInfo {
    engine::Value value;
    std::string key;
    std::shared_ptr<LuaValueInfo> luaValueInfo;
};

}  // namespace game
