#pragma once

#include "render/effects/components/NcEffectBase.h"

namespace game {

/// A part of an effect that moves by itself.
class EffectBehaviour : public NcEffectBase {
public:
    /// The effect's playing speed has changed.
    virtual void OnUpdateEffectSpeed(float /*fSpeedRate*/, bool /*bRuntime*/) {}
    /// A delay above it has passed: its time counts from now.
    virtual void RestartTimer() {}
};

}  // namespace game
