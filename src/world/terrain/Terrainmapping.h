#pragma once

#include "engine/base/Object.h"
#include "world/scene/GameQuality.h"

namespace engine {
class Camera;
}

namespace game {

class LODTerrain;

class Terrainmapping {
public:
    static constexpr int mapsCount = 9;

    /// Draws the tile from straight above into its `bakeRT`.
    static void Bake(LODTerrain& terrain, GameQuality quality);

private:
    static engine::Camera& BakeCamera();

    static inline engine::Handle<engine::Camera> camera_;
};

}  // namespace game
