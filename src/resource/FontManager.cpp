/*
 * Loads a font on the first request for its name and keeps the result, so later requests do not
 * load again.
 */
#include "resource/FontManager.h"

#include "resource/ResourceManager.h"

namespace game {

engine::Font* FontManager::GetFont(const std::string& strFontName) {
    const auto [font, isNew] = dicAllFont_.try_emplace(strFontName);
    if (isNew) {
        font->second = ResourceManager::Instance().LoadBundle<engine::Font>(
            "ResFile/Font/" + strFontName, true, false);
    }
    return font->second.get();
}

}  // namespace game
