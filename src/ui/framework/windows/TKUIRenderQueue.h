#pragma once

#include "engine/scene/Component.h"

namespace game {

/// Lets everything on an object and below it be drawn at one place of the queue.
class TKUIRenderQueue : public engine::Component {
public:
    int renderQueue = 3000;
    bool runOnlyOnce = false;

    void SetRenderQueue();
    void OnStarted() override { SetRenderQueue(); }
};

}  // namespace game
