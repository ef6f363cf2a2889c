#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

enum class TouchPhase { Began = 0, Moved = 1, Stationary = 2, Ended = 3, Canceled = 4 };

struct Touch {
    int finger = 0;
    Vector2 position{0};  // pixels from the lower left
    Vector2 delta{0};     // since the last frame
    TouchPhase phase = TouchPhase::Began;
};

/// What the player does with fingers, mouse and keys, as it stands in this frame. The left mouse
/// button is also finger 0, and finger 0 also moves the mouse, so that code for one works with
/// both.
class Input {
public:
    /// The fingers on the screen, and those that left it in this frame.
    static const std::vector<Touch>& Touches();

    static Vector2 MousePosition();
    /// Whether a mouse points there. One outside the window points nowhere, nor does a finger that
    /// has left the screen.
    static bool MouseHovers();
    /// 0 left, 1 right, 2 middle.
    static bool MouseHeld(int button);
    static bool MouseDown(int button);  // went down in this frame
    static bool MouseUp(int button);
    static float Wheel();
    static Vector2 MouseDelta();

    /// Keys by their names, "A", "F5", "Escape", "Left Ctrl", "Return", "Keypad 1".
    static bool KeyHeld(std::string_view key);
    static bool KeyDown(std::string_view key);
    static bool KeyUp(std::string_view key);
    /// What was typed in this frame, as UTF-8.
    static const std::string& Typed();
    /// What an input method is putting together and has not typed yet, as UTF-8.
    static const std::string& Composed();

    // The sources: the window's events and play scripts. They take effect with the next frame, in
    // order; at most one change of a finger or key per frame, so that no tap is lost.
    static void PostTouch(int finger, TouchPhase phase, Vector2 position);
    static void PostMouse(Vector2 position);
    /// The mouse has left the window.
    static void PostMouseLeave();
    static void PostButton(int button, bool down, Vector2 position);
    static void PostWheel(float ticks);
    static void PostKey(std::string_view key, bool down);
    static void PostText(std::string_view text);
    static void PostComposed(std::string_view text);
    /// Forgets an unfinished word at once: the field that it was for takes no more.
    static void DropComposed();
    /// Lets go of everything, for a window that loses the focus.
    static void PostRelease();
    /// The window has another size, and counts its pixels anew: where a finger or the mouse is seen
    /// next, it has not moved to.
    static void PostResize();

    /// Takes a finger that has just come down out of this frame and all that follow, until it comes
    /// down anew.
    static void Ignore(int finger);

    /// Takes in what was posted. The frame calls it first.
    static void NextFrame();
};

}  // namespace engine
