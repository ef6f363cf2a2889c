/*
 * Forwards colour requests to the scripts and turns missing texts into empty ones; the two
 * functions that wrap a text share one helper.
 */
#include "script/queries/LuaColorManager.h"

namespace game {

namespace {

/// The text as the scripts colour it; unchanged while they cannot.
std::string Colored(ScriptCall<callback::FuncStringWithStringInt>& call, const std::string& text,
                    std::int32_t color) {
    // The two fallbacks differ: without the script function the text comes back as it was, but a
    // call that gives nothing yields an empty text.
    return call.IsThere() ? call(text, color).value_or("") : text;
}

}  // namespace

std::string LuaColorManager::Color(std::int32_t nLuaColorIndex) {
    return color_(nLuaColorIndex).value_or("");
}

std::string LuaColorManager::StringAddColor(const std::string& strContent,
                                            std::int32_t nLuaColorIndex) {
    return Colored(stringAddColor_, strContent, nLuaColorIndex);
}

std::string LuaColorManager::GetItemColorName(const std::string& strName, std::int32_t itemColor) {
    return Colored(getItemColorName_, strName, itemColor);
}

}  // namespace game
