#pragma once

#include "engine/sound/SoundSource.h"
#include "ui/framework/motion/MyTween.h"

namespace game {

/// Fades the object's sound source from its volume to "volume".
class AudioSourceTween final : public MyTween {
public:
    void OnCreated() override;

protected:
    void OnStart() override;
    void SetValue(const Easing& ease, float f) override;

private:
    engine::Handle<engine::SoundSource> source_;
    float startVolume_ = 0;
    float endVolume_ = 0;
};

}  // namespace game
