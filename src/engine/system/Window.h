#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

/// The window, or the off-screen buffer that takes its place, with its drawing context. Without
/// one, only its size can be asked for and changed.
class Window {
public:
    struct Options {
        std::string title;  // also of the entry in the desktop's taskbar
        std::string icon;   // a picture file; may be missing
        int width = 1280;
        int height = 720;
        bool offscreen = false;
        /// `Present` waits until the display takes the frame. Then the frame must be ready in
        /// time, so a machine without a graphics processor draws edges that are not smooth.
        bool waitForDisplay = true;
    };

    /// Without a display frames are drawn off-screen too. Throws `std::runtime_error` with what
    /// a person can do about it.
    static void Open(const Options& options);
    static void Close();
    /// Whether there is something to draw with. Any thread.
    static bool IsOpen();

    /// Size of the framebuffer in pixels.
    static int Width();
    static int Height();
    static void SetSize(int width, int height);
    /// The whole display in its own resolution; off-screen there is none.
    static bool IsFullScreen();
    static void SetFullScreen(bool fullScreen);

    /// Minimised or hidden by the desktop: nobody sees what is drawn.
    static bool IsMinimized();
    static bool IsOffscreen();
    /// Whether the context is OpenGL ES 3.2, or else 3.0.
    static bool HasFullContext();
    /// Whether the driver's complaints go to the log, as in tests.
    static bool HasDebugContext();
    /// Whether the main processor does the drawing.
    static bool IsSoftwareRenderer();
    /// In how many points of each pixel edges are tested, which makes them smooth; 0 is only one.
    static int Samples();
    /// A number for each drawing context that was ever made; 0 when there is none now. What was
    /// made in an earlier context went with it: phones take the context away in the background, and
    /// `PollEvents` finds another one.
    static int Context();
    /// Has the next `PollEvents` find another context, as on a phone. For tests.
    static void LoseContext();
    /// How many frames the display takes in a second; 0 when `Present` does not wait for it.
    static int DisplayRate();

    /// Somebody types into that part of the screen: phones show a keyboard, and input methods
    /// their choices beside it.
    static void StartTyping(const Rect& area);
    static void StopTyping();

    /// The text that the player has copied here or elsewhere.
    static std::string Clipboard();
    static void SetClipboard(const std::string& text);

    /// Hands the system's events to `Input`. False once the player has closed the window.
    static bool PollEvents();
    /// Makes the whole window the target of drawing calls. In each frame it is black at first.
    static void BindTarget();
    /// Shows what was drawn.
    static void Present();

    /// What was drawn since the last `Present`: four bytes for each pixel, the lowest row first.
    static std::vector<std::uint8_t> Drawn();
    /// Writes what was drawn since the last `Present` to a PNG file. False, with a log line, when
    /// that fails.
    static bool SaveScreenshot(const std::string& path);
};

}  // namespace engine
