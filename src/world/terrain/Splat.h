#pragma once

#include <string>

#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace engine {
class Texture;
}

namespace game {

/// One texture layer of the terrain.
class Splat {
public:
    /// Returns the texture `key` + "_nmp", loaded at the first call; null when there is none.
    engine::Texture* normalMap();

    engine::Handle<engine::Texture> texture;
    std::string key;                           // the asset path of `texture`
    engine::Vector4 tilingOffset{8, 8, 0, 0};  // repeats across a tile, then the offset

private:
    engine::Handle<engine::Texture> normalMap_;
};

}  // namespace game
