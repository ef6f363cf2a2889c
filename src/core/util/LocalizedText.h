#pragma once

#include <string>
#include <string_view>

#include "core/Upcall.h"
#include "engine/base/Value.h"

namespace game {

/// The scripts' language table and text colours, for the layers below them. Main thread only.
struct LocalizedText {
    static inline Upcall<std::string(int id)> get{"LocalizedText::get"};
    /// Returns the text inside the markup for a `LuaColorEnum`.
    static inline Upcall<std::string(const std::string& text, int color)> addColor{
        "LocalizedText::addColor"};

    /// Returns the text with {0}, {1} ... replaced by the values. A place may have a width, as in
    /// {0,8} or {0,-8} for the left side, and a form for numbers, as in {0:D2} (see `FormNumber`).
    /// Other braces stay: translators write them too.
    static std::string Fill(std::string_view text, const engine::ValueList& values);
};

}  // namespace game
