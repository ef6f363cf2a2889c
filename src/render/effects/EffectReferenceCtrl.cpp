#include "render/effects/EffectReferenceCtrl.h"

namespace game {

void EffectReferenceCtrl::EffectPlayingSpeedRatio(float ratio) {
    isSpeedChanged_ = ratio != 1;
    for (const auto& part : NcEffect) {
        if (part) part->OnUpdateEffectSpeed(ratio, /*bRuntime=*/true);
    }
    for (const auto& delay : NcDelay) {
        if (delay) delay->OnUpdateEffectSpeed(ratio, /*bRuntime=*/true);
    }
    for (const auto& system : Particle) {
        if (system) system->simulationSpeed = ratio;
    }
    for (const auto& player : Anim) {
        if (!player) continue;
        for (engine::ClipPlayer::State& state : player->states) state.speed = ratio;
    }
}

void EffectReferenceCtrl::NCAnimReset() {
    if (isSpeedChanged_) EffectPlayingSpeedRatio(1);
    for (const auto& part : ResetAnims) {
        if (part) part->ResetAnimation();
    }
}

}  // namespace game
