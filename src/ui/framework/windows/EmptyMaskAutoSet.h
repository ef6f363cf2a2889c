#pragma once

#include "engine/scene/Component.h"

namespace game {

/// Sits on the object that keeps taps away for a moment whenever a window opens, and takes it away
/// again.
class EmptyMaskAutoSet : public engine::Component {
public:
    float autoDeactiveTime = 0.4f;  // seconds, from the first window of several

    /// Blocks taps from now on.
    void Begin();

    void OnFrame() override;

private:
    float seconds_ = 0;
    bool isCounting_ = false;
};

}  // namespace game
