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

    /// Draws the tile from straight above into its `bakeRT`, or only one of `parts` by `parts`
    /// squares of it, which are counted row by row from the lower left.
    static void Bake(LODTerrain& terrain, GameQuality quality, int part = 0, int parts = 1);

private:
    static engine::Camera& BakeCamera();

    static inline engine::Handle<engine::Camera> camera_;
};

}  // namespace game
