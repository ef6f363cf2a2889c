#pragma once

#include "engine/scene/Component.h"

namespace game {

/// F5 switches between full screen and a window, unless it is a developer's reload key.
class FullScreenOption final : public engine::Component {
public:
    void OnFrame() override;
};

}  // namespace game
