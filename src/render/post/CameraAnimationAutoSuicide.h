#pragma once

#include "engine/scene/Component.h"

namespace game {

/// Removes an actor's receiver of animation events when a showcase animation says that it is over.
class CameraAnimationAutoSuicide final : public engine::Component {
public:
    void Suicide();
};

}  // namespace game
