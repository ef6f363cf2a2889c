#pragma once

#include "engine/draw/SkinnedMeshRenderer.h"

namespace game {

/// One short pulse of an actor's rim light. A new one pulses at once.
class DamageHilight final : public engine::Component {
public:
    /// Starts another pulse.
    void Reset();

    void OnStarted() override;
    void OnFrame() override;

private:
    engine::Handle<engine::SkinnedMeshRenderer> renderer_;
    float narrowestRim_ = 2;
    float secondsLeft_ = 0;
};

}  // namespace game
