#pragma once

#include <string>

#include "engine/base/Delegate.h"

namespace engine {

struct EngineOptions {
    std::string title;
    std::string dataFolder;     // private and writable; made when missing
    std::string packageFolder;  // the installed package
    bool fixedClock = false;
    int frames = 0;  // quit after so many; 0 means never
    int width = 1280;
    int height = 720;
    bool offscreen = false;
    std::string playFile;  // a play script to run beside the frames
    std::string shotsFolder;
    bool windowless = false;  // no drawing context, so nothing is drawn; for tests
};

/// The process: opens what everything needs, runs the frames and closes it all again.
///
/// One frame, always in this order: input and pointer events, pending starts, fixed steps, frame
/// callbacks in the order of adding, routines, animation, late callbacks, layout, pending
/// destructions, drawing.
class Engine {
public:
    /// The steps that parts of the engine take part in beside the components.
    enum class Step { Input, Animation, Layout, Draw };

    /// Throws `std::runtime_error` when there is no way to draw or to keep data.
    static void Start(const EngineOptions& options);
    /// Runs frames until somebody quits; gives the exit code.
    static int Run();
    static bool IsRunning();
    /// Asks for the end after the running frame. The highest code wins.
    static void Quit(int exitCode = 0);
    /// Tells all components, destroys everything and closes the window.
    static void Stop();

    /// A call per frame in that step, in the order of adding, until `Stop`.
    static void AddStep(Step step, Action action);

    /// One frame. Tests call it.
    static void RunFrame();
    static const EngineOptions& Options();

    /// Frames per second at most, with the real clock. Below 1 it is what the display shows, which
    /// is how it starts.
    static int FrameLimit();
    static void SetFrameLimit(int perSecond);
};

}  // namespace engine
