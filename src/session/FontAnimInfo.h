#pragma once

#include <cstdint>
#include <string>

#include "actor/GhostEnums.h"

namespace game {

struct FontAnimInfo {
    std::string fontPrefab;  // the template below "ResFile/"
    std::string fontPath;    // the font below "ResFile/Font/"
    float delayTime = 0;     // seconds
    // How far a number drifts, at least and at most.
    float minVec = 0;
    float maxVec = 0;
};

}  // namespace game
