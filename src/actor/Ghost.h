#pragma once

#include "actor/GhostBehavior.h"

namespace game {

/// An entity of the world, as a component of its scene object.
class Ghost : public GhostBehavior {
public:
    /// The server's entity id; 0 before it is known.
    int EID = 0;

    // TODO(actors): kind, components, states and the update cadence
};

}  // namespace game
