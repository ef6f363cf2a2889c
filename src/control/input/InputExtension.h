#pragma once

#include "engine/base/Math.h"

namespace game {

/// Small helpers for scripts: a test for a click without a drag, and the fog switch.
class InputExtension {
public:
    static void OnDown();
    /// True when the pointer is still where it was at `OnDown`.
    static bool OnUp();
    static void DisableFog();

private:
    static inline engine::Vector2 downPosition_{0};
};

}  // namespace game
