#pragma once

#include "engine/base/Object.h"

namespace engine {

class Component;
class PointerTarget;
class Transform;

/// Turns what the fingers and the mouse do into events for the objects under them.
class Pointers {
public:
    /// What a finger touches, for finger 0 also what the mouse points at. Null for nothing, and for
    /// a finger that is not there.
    static PointerTarget* Over(int finger);

    /// Ends what the pointers do with a component that has become inactive, without a click.
    static void Leave(Component& component);

    /// The same for an object and all below it, which go out of sight but stay active.
    static void LeaveAllBelow(const Transform& root);

    /// The frame calls it after it has taken in the input.
    static void RunFrame();
};

}  // namespace engine
