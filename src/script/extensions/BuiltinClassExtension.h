#pragma once

#include "engine/draw/Camera.h"
#include "engine/ui/RectTransform.h"

namespace game {

/// Leads from the world to the user interface.
class BuiltinClassExtension {
public:
    /// Where a point of the world is seen, in the units of "UIRoot" from its lower left; zero while
    /// there is no such root.
    static engine::Vector3 EX_WorldToScreenPoint(const engine::Camera& cam, engine::Vector3 point);

private:
    static inline engine::Handle<engine::RectTransform> uiRoot_;
};

}  // namespace game
