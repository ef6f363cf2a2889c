#include "resource/bundles/FontManager.h"

#include "resource/bundles/ResourceManager.h"

namespace game {

engine::Font* FontManager::GetFont(const std::string& strFontName) {
    const auto [entry, isNew] = dicAllFont_.try_emplace(strFontName);
    engine::Handle<engine::Font>& font = entry->second;
    const bool isGone = font.id() != 0 && !font;  // its bundle was unloaded
    if (isNew || isGone) {
        font = ResourceManager::Instance().LoadBundle<engine::Font>("ResFile/Font/" + strFontName,
                                                                    /*isHotRes=*/true,
                                                                    /*isCompUnload=*/false);
    }
    return font.get();
}

}  // namespace game
