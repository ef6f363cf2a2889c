#pragma once

#include "engine/scene/Component.h"

namespace game {

/// A part of an effect that is reset when a pool plays the effect again.
class NcEffectBase : public engine::Component {
public:
    virtual void ResetAnimation() {}
};

// Markers that effect templates may carry.
class EffectObject final : public engine::Component {};
class NcDisableDelayActive final : public engine::Component {};

}  // namespace game
