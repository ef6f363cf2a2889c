#pragma once

#include "engine/particles/TrailRenderer.h"

namespace game {

/// Sets the width of a trail when it is told to.
class ExEffect final : public engine::Component {
public:
    void SetExData() {
        if (trailRender) trailRender->widthMultiplier = width;
    }

    engine::Handle<engine::TrailRenderer> trailRender;
    float width = 0;
};

}  // namespace game
