#pragma once

#include "engine/post/TemporaryTexture.h"
#include "render/post/RadialBlurBase.h"

namespace game {

/// Covers a fast change of scenes: the loading window shows the last frame of the old scene under a
/// growing radial blur.
class FastSwitchRadialBlur final : public RadialBlurBase {
public:
    void Hide() { ClearBlurTask(); }

    void OnDisabled() override;
    bool KeepsImage() const override { return !isFirstScreen(); }
    bool OnRenderImage(engine::RenderTexture& source,
                       const engine::RenderTarget& destination) override;

    /// Whether the frame has been captured.
    bool isFirstScreen() const { return tempSource_ && !tempSource_->IsLost(); }

    float lastSampleDist = 0;
    float SampleDistMin = 0;
    float SampleDistStep = 2;  // per second
    float SampleDistMax = 2;

private:
    engine::TemporaryTexture tempSource_;
};

}  // namespace game
