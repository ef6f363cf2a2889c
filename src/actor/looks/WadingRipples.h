#pragma once

#include "engine/scene/Component.h"

namespace game {

/// Leaves rings on the water where an actor wades: often while he moves, now and then while he
/// stands. Nobody sees them of one who is hidden.
class WadingRipples final : public engine::Component {
public:
    void OnFrame() override;

private:
    engine::Vector3 last_{0};  // where he was a frame ago
    int tick_ = 0;
};

}  // namespace game
