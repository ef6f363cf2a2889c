#pragma once

#include "engine/draw/assets/RenderTexture.h"
#include "engine/post/EffectMaterial.h"
#include "engine/post/ImageEffect.h"

namespace game {

/// What the two radial blurs share: each frame's blur is blended over that of the frames before,
/// and a delayed task switches the effect off.
class RadialBlurBase : public engine::ImageEffect {
public:
    /// Switches it on for so long; a second call starts the time anew.
    void Show(float seconds);
    /// Switches it off at once.
    void ClearBlurTask();

    void OnCreated() override;
    void OnStarted() override;
    void OnDisabled() override;
    void OnDestroyed() override { OnDisabled(); }

    engine::Shader* shader = nullptr;
    bool extraBlur = false;  // for authoring
    float SampleStrength = 2;
    /// The slot of the task that switches it off; -1 for none.
    int DelayTaskID = -1;

protected:
    /// Returns the accumulated image with this one blurred into it; null when the shader cannot be
    /// used.
    engine::RenderTexture* Accumulate(engine::RenderTexture& image, float sampleDistance);

private:
    void OnTimeUp(int packet);

    engine::EffectMaterial material_;
    engine::OwnedAsset<engine::RenderTexture> accumTexture_;
    bool hasLastFrame_ = false;  // false too when that frame was not drawn
};

}  // namespace game
