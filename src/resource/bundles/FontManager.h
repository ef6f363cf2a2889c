#pragma once

#include <string>

#include "core/frame/Singleton.h"
#include "engine/text/Font.h"
#include "resource/bundles/PathMap.h"

namespace game {

/// Fonts by their names in "ResFile/Font/". One that is missing is looked for once.
class FontManager : public Singleton<FontManager> {
public:
    /// Null when there is none.
    engine::Font* GetFont(const std::string& strFontName);

private:
    friend class Singleton<FontManager>;
    FontManager() = default;

    PathMap<engine::Handle<engine::Font>> dicAllFont_;
};

}  // namespace game
