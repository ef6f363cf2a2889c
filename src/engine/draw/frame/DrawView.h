#pragma once

#include "engine/base/Math.h"

namespace engine {

class ShadowMap;

/// From where a draw list sees the scene.
struct DrawView {
    Matrix4 worldToClip{1};
    Vector3 eye{0};
    Vector3 forward = kForward;
    unsigned layers = ~0u;
    /// The part of the view's height that one unit fills at the distance 1. With 0 no mesh is
    /// replaced by its coarse form.
    float unitHeight = 0;
    /// Draws the depth of what casts shadows, and nothing else.
    bool isShadowPass = false;
    /// Null draws no shadows.
    const ShadowMap* shadows = nullptr;

    /// The point that shadows and the choice of lights are centred on.
    Vector3 Focus() const;
};

}  // namespace engine
