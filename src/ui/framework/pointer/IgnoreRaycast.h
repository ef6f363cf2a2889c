#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerFilter.h"

namespace engine {
class Camera;
}

namespace game {

/// Pointers hit neither its object nor anything below it.
class IgnoreRaycast final : public engine::Component, public engine::PointerFilter {
public:
    /// Adds it where it is missing; null for no object.
    static IgnoreRaycast* Get(engine::SceneObject* obj) {
        return obj != nullptr ? &obj->GetOrAdd<IgnoreRaycast>() : nullptr;
    }

    bool IsRaycastLocationValid(engine::Vector2, const engine::Camera*) const { return false; }
    bool LetsThrough(engine::Vector2 point) const override {
        return IsRaycastLocationValid(point, nullptr);
    }
};

}  // namespace game
