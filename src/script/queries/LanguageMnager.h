#pragma once

#include <cstdint>
#include <string>

#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// The texts of the game in the player's language, which the scripts keep.
class LanguageMnager {
public:
    /// Empty for an id without text.
    static std::string Get(std::int32_t id) { return get_(id).value_or(""); }

private:
    static inline ScriptCall<callback::FuncStringWithInt> get_{"LanguageMnager", "Get"};
};

}  // namespace game
