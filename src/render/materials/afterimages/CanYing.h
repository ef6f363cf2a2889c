#pragma once

#include <string>

#include "render/materials/afterimages/AfterimageEmitter.h"

namespace game {

/// Leaves afterimages of its object for a time given by a call, and then removes itself.
class CanYing final : public AfterimageEmitter {
public:
    /// All in seconds. `playtime` counts from now, so it includes the delay.
    void Run(float delay, float playtime, float snapshotInterval, float life, std::string shader);
    void OnFrame() override;

    float interval = 0.1f;
    float lifeCycle = 2;     // of each afterimage
    std::string shaderName;  // only kept

private:
    // In game time.
    float lastSnapshotTime_ = 0;
    float startTime_ = 0;
    float endTime_ = 0;
};

}  // namespace game
