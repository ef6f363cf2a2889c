#pragma once

#include <cstdint>
#include <string>

#include "core/util/LocalizedText.h"
#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// The texts of the game in the player's language, which the scripts keep.
class LanguageMnager {
public:
    /// Empty for an id without text.
    static std::string Get(std::int32_t id) { return get_(id).value_or(""); }
    /// Fills {0}, {1} ... of the text.
    template <class... A>
    static std::string Format(std::int32_t id, const A&... values) {
        return LocalizedText::Fill(Get(id), {engine::Value(values)...});
    }

private:
    static inline ScriptCall<callback::FuncStringWithInt> get_{"LanguageMnager", "Get"};
};

}  // namespace game
