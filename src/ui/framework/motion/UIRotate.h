#pragma once

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// Spins its object about its own z axis.
class UIRotate final : public engine::Component {
public:
    /// Adds it where it is missing; null for no object.
    static UIRotate* Get(engine::SceneObject* go) {
        return go != nullptr ? &go->GetOrAdd<UIRotate>() : nullptr;
    }

    int RotateSpeed = -20;  // degrees per second; negative is clockwise

    void OnFrame() override {
        const float degrees = static_cast<float>(RotateSpeed) * engine::Time::Frame();
        GetTransform().Rotate(engine::kForward, degrees);
    }
};

}  // namespace game
