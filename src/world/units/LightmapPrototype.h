#pragma once

#include "engine/base/Math.h"

namespace game {

/// Where a renderer of a unit, or the terrain of a tile, lies in the scene's lightmaps.
struct LightmapPrototype {
    int rendererChildIndex = -1;  // of a direct child; -1 is the instance itself
    float scale = 1;
    int lightmapIndex = -1;
    engine::Vector4 lightmapTilingOffset{0};
    int size = 16;
};

}  // namespace game
