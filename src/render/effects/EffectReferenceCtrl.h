#pragma once

#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/particles/ParticleSystem.h"
#include "render/effects/components/EffectBehaviour.h"
#include "render/effects/components/NcDelayActive.h"

namespace game {

/// On an effect's root: the template's lists of the parts that follow its playing speed, and of
/// those that need a reset when the effect is reused.
class EffectReferenceCtrl final : public engine::Component {
public:
    std::vector<engine::Handle<EffectBehaviour>> NcEffect;
    std::vector<engine::Handle<NcDelayActive>> NcDelay;
    std::vector<engine::Handle<engine::ParticleSystem>> Particle;
    std::vector<engine::Handle<engine::ClipPlayer>> Anim;
    std::vector<engine::Handle<NcEffectBase>> ResetAnims;

    void EffectPlayingSpeedRatio(float ratio);
    /// Also takes back the speed of the last play.
    void NCAnimReset();

private:
    bool isSpeedChanged_ = false;
};

}  // namespace game
