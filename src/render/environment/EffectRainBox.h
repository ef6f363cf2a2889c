#pragma once

#include "render/environment/RainBoxBase.h"

namespace game {

/// A box full of raindrops that falls as a whole, and starts again at the top.
class EffectRainBox final : public RainBoxBase {
public:
    void OnStarted() override;
    void OnFrame() override;

private:
    // The manager's, as they were at the start.
    float minY_ = 0;
    float areaHeight_ = 0;
    float fallingSpeed_ = 0;
};

}  // namespace game
