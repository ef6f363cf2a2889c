#pragma once

#include "engine/base/Math.h"

namespace engine {

/// The second base of a component that is asked before a pointer hits the graphics of its object
/// and below.
class PointerFilter {
public:
    virtual bool LetsThrough(Vector2 screenPoint) const = 0;

protected:
    ~PointerFilter() = default;
};

}  // namespace engine
