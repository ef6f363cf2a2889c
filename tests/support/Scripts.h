#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "script/lua/LuaComponent.h"
#include "script/queries/GameDataLoad.h"

namespace game {

/// Where the packer takes the scripts of a package from.
inline const std::string kScripts = "hot_fix_file/ResFile/Lua/LuaLogic/";

/// The first result of a text that runs in the game's scripts.
inline engine::Value RunScript(std::string_view text) {
    const engine::ValueList results = LuaComponent::luaEnv().Run(text, "test");
    return results.empty() ? engine::Value() : results.front();
}
inline std::string Eval(const std::string& expression) {
    return RunScript("return " + expression).Text();
}

inline engine::Args List(engine::ValueList values) {
    return std::make_shared<engine::ValueList>(std::move(values));
}

}  // namespace game
