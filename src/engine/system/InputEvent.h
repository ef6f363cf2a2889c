#pragma once

#include <span>
#include <string>

#include "engine/base/Math.h"

namespace engine {

/// One thing that the player did, for tools that need every step and not only the state that
/// `Input` gives. A key that is held goes down again at the system's repeat rate.
struct InputEvent {
    enum class Kind { KeyDown, KeyUp, MouseDown, MouseUp, MouseMove, MouseDrag, Scroll };

    Kind kind = Kind::MouseMove;
    std::string key;      // named as in `Input`
    int button = 0;       // 0 left, 1 right, 2 middle; 0 for events without a button
    Vector2 position{0};  // of the mouse, in pixels from the upper left
    Vector2 delta{0};     // of a scroll, in ticks; y grows downwards
    bool control = false;
    bool shift = false;

    /// The events of this frame, oldest first.
    static std::span<const InputEvent> OfFrame();
};

}  // namespace engine
