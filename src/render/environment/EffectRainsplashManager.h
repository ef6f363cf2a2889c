#pragma once

#include "render/environment/RainManagerBase.h"

namespace game {

/// The settings and the meshes for the `EffectRainsplashBox`es below it: squares on the ground.
class EffectRainsplashManager final : public RainManagerBase {
public:
    EffectRainsplashManager() : RainManagerBase(/*particles=*/700) {}

    engine::Mesh& CreateMesh() override;

    float flakeWidth = 0.4f;   // half a square's side
    float flakeHeight = 0.4f;  // for authoring
};

}  // namespace game
