#pragma once

#include "engine/scene/SceneObject.h"
#include "render/environment/EffectRainsplashManager.h"
#include "render/environment/RainBoxBase.h"

namespace game {

/// A patch of splashes on the ground. Its shader moves them.
class EffectRainsplashBox final : public RainBoxBase {
public:
    void OnStarted() override {
        GetTransform().SetLocalRotation(engine::kNoRotation);
        TakeMesh(Owner().GetInParents<EffectRainsplashManager>());
    }
};

}  // namespace game
