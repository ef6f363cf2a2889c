#pragma once

#include "render/post/RadialBlurBase.h"

namespace game {

/// The rush of a dash or a heavy blow: the image streaks away from its middle.
class RadialBlur final : public RadialBlurBase {
public:
    bool OnRenderImage(engine::RenderTexture& source,
                       const engine::RenderTarget& destination) override;

    float SampleDist = 0.5f;
};

}  // namespace game
