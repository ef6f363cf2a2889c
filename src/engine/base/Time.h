#pragma once

#include <chrono>

namespace engine {

/// The one clock under everything, dates too. It is real, or goes on by a fixed step per frame, as
/// fast as the machine can; then nothing may run at its own pace (see `Lockstep`). Seconds are
/// 32-bit floats, as everything that compares them expects.
class Time {
public:
    using Date = std::chrono::sys_time<std::chrono::nanoseconds>;

    /// Starts the clock anew at 0. With `fixedFrame` above 0 each frame takes exactly so long, and
    /// the date starts at the same day each time.
    static void Start(float fixedFrame = 0);
    static bool IsFixed();

    /// Game time since start: it slows down and stops with `Scale`. Constant within a frame.
    static float Game();
    /// The game time that the last frame took.
    static float Frame();
    /// The same without the scale.
    static float UnscaledGame();
    static float UnscaledFrame();
    /// What the last frame really took, with the time that the device slept meanwhile. Game time
    /// counts a third of a second of it at most.
    static float FrameWithSleep();
    /// As if the device slept so long before the next frame.
    static void Sleep(float seconds);
    /// An average of the last frames.
    static float SmoothedFrame();

    /// Real seconds since start, read anew at each call. Any thread.
    static float Real();
    /// The date now, and what to add to it for the local one. Any thread.
    static Date Now();
    static std::chrono::seconds LocalOffset(Date date);

    static float Scale();
    static void SetScale(float scale);

    /// Game time between two fixed steps.
    static float FixedStep();
    static int FrameCount();

    /// Called by the frame at its start. Returns how many fixed steps are due.
    static int NextFrame();
};

}  // namespace engine
