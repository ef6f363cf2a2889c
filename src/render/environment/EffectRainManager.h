#pragma once

#include "render/environment/RainManagerBase.h"

namespace game {

/// The settings and the meshes for the `EffectRainBox`es below it.
class EffectRainManager final : public RainManagerBase {
public:
    EffectRainManager() : RainManagerBase(/*particles=*/400) {}

    engine::Mesh& CreateMesh() override;

    /// A box that has fallen wholly below this height starts again at the top.
    float minYPosition = 0;
    float particleSize = 0.2f;  // half a drop's height
};

}  // namespace game
