#pragma once

#include <string>
#include <string_view>

#include "engine/base/Math.h"

namespace engine {

/// An immediate-mode GUI for developer tools: a widget is on the screen, over everything else, in
/// each frame in which a frame callback asks for it. Widgets are told apart by the order of the
/// calls. Rectangles are pixels from the upper left.
class Gui {
public:
    /// True when it was clicked in this frame.
    static bool Button(const Rect& area, std::string_view caption);
    /// Returns the text, or what the player has made of it.
    static std::string TextField(const Rect& area, std::string_view text);
};

}  // namespace engine
