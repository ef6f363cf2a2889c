#pragma once

#include <string>

#include "engine/base/Math.h"

namespace engine {

/// The window, or the picture in memory that takes its place, with its drawing context.
class Window {
public:
    struct Options {
        std::string title;
        int width = 1280;
        int height = 720;
        bool offscreen = false;
    };

    /// Throws `std::runtime_error` with what a person can do about it.
    static void Open(const Options& options);
    static void Close();

    /// Size of the drawn picture in pixels.
    static int Width();
    static int Height();
    static bool IsOffscreen();
    /// Whether the context is OpenGL ES 3.2, or else 3.0.
    static bool HasFullContext();

    /// Hands the system's events to `Input`. False once the player has closed the window.
    static bool PollEvents();
    /// Shows what was drawn.
    static void Present();

    /// Writes what was drawn last to a PNG file. False, with a log line, when that fails.
    static bool SavePicture(const std::string& path);
};

}  // namespace engine
