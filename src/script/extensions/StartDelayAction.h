#pragma once

#include "engine/scene/SceneObject.h"

namespace game {

/// Hosts the delayed calls of its object, so that they can be stopped together. See `VeltExtend`.
class StartDelayAction final : public engine::Component {
public:
    /// Adds it where it is missing; null for no object.
    static StartDelayAction* Get(engine::SceneObject* obj) {
        return obj != nullptr ? &obj->GetOrAdd<StartDelayAction>() : nullptr;
    }
};

}  // namespace game
