#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/Upcall.h"

namespace game {

/// The scripts' language table and text colours, for the layers below them. Main thread only.
struct LocalizedText {
    static inline Upcall<std::string(int id)> get{"LocalizedText::get"};
    /// Returns the text inside the markup for a `LuaColorEnum`.
    static inline Upcall<std::string(const std::string& text, int color)> addColor{
        "LocalizedText::addColor"};

    /// Returns the text with {0}, {1} ... replaced by the values. Other braces stay: translators
    /// write them too.
    static std::string Fill(std::string_view text, const std::vector<std::string>& values);
};

}  // namespace game
