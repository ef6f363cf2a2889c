#pragma once

#include <cstdint>
#include <string>

namespace game {

/// How the numbers over a fighter's head look; the kinds of `GameMain::mFontAnimInfo`.
enum class FontType : std::int32_t {
    Normal = 0,
    Critical = 1,
    DOT = 2,
    Damage = 3,
    Miss = 4,
    Heal = 5,
    Pet = 6
};

struct FontAnimInfo {
    std::string fontPrefab;  // the template below "ResFile/"
    std::string fontPath;    // the font below "ResFile/Font/"
    float delayTime = 0;     // seconds
    // How far a number drifts, at least and at most.
    float minVec = 0;
    float maxVec = 0;
};

}  // namespace game
