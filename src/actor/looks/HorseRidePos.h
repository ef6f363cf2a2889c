#pragma once

#include "engine/scene/Transform.h"

namespace game {

/// On a mount model: marks the saddle.
class HorseRidePos final : public engine::Component {
public:
    /// Added to the saddle's height where the rider's head title is placed.
    float offset = 0;
    engine::Handle<engine::Transform> ridepos;
};

}  // namespace game
