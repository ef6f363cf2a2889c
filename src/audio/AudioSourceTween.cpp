#include "audio/AudioSourceTween.h"

namespace game {

void AudioSourceTween::OnCreated() { source_ = Owner().Get<engine::SoundSource>(); }

void AudioSourceTween::OnStart() {
    startVolume_ = source_->Volume();
    endVolume_ = Info<float>("volume");
}

void AudioSourceTween::SetValue(const Easing& ease, float f) {
    if (source_) source_->SetVolume(ease(startVolume_, endVolume_, f));
}

}  // namespace game
