#pragma once

#include "engine/scene/SceneObject.h"
#include "render/effects/components/EffectBehaviour.h"

namespace game {

/// Repeats a part of an effect: a row of spikes that rise one after the other. The copies stay, so
/// the spawn pool cannot restart an effect that has one.
class EffectDuplicator final : public EffectBehaviour {
public:
    engine::Handle<engine::SceneObject> source;  // an inactive child
    int count = 3;
    float interval = 0.1f;      // seconds
    engine::Vector3 offset{0};  // from each copy to the next

    void OnFrame() override;
    void OnUpdateEffectSpeed(float fSpeedRate, bool /*bRuntime*/) override { speed_ = fSpeedRate; }

private:
    int made_ = 0;
    float seconds_ = 0;
    float speed_ = 1;
};

}  // namespace game
