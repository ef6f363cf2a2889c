#pragma once

#include <string>

#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// Where the icons of the main window are.
class InGameUIIconManager {
public:
    static engine::Vector2 GetItemPosByName(const std::string& name) { return getPosition_(name); }

private:
    static inline ScriptCall<callback::FuncVector2WithString> getPosition_{
        "LanguageMnager", "GetItemPosByName", engine::Vector2(0)};
};

}  // namespace game
