#pragma once

#include <functional>
#include <string>

#include "engine/base/Value.h"

namespace engine {

/// A Lua file that uses the client as a person would. It runs beside the frames in an environment
/// of its own and needs nothing of the game to be up. docs/playing.md lists what it can call. An
/// error in the script, a failed wait, or an error in the log that the script has not announced
/// ends the client with exit code 1. The script's end ends it with 0, unless the options ask for a
/// number of frames.
class PlayScript {
public:
    /// The game that the script plays.
    struct Host {
        /// Runs code in the game's own scripts and gives its first result. Throws what they throw.
        /// Of a result that no other scripts can use the text is taken.
        std::function<Value(const std::string& code)> lua;
        /// A command to the local server; returns its answer. Empty without a local server.
        std::function<std::string(const std::string& line)> server;
    };

    /// Without a folder no screenshots are written.
    static void Start(const std::string& file, const std::string& shotsFolder = {});
    static void SetHost(Host host);
    /// Resumes the script. Called in each frame, before the input is read.
    static void RunFrame();
    /// Whether this frame will be shown or captured. Off-screen and with the fixed clock that
    /// is only so where a script or a test takes one; drawing the others would take most of the
    /// time.
    static bool NeedsFrame();
    /// For benchmarks: draws those frames all the same.
    static inline bool drawsEveryFrame = false;
    /// Saves the screenshot, and reads the colours, that the script waits for. The frame calls it
    /// when everything is drawn.
    static void TakeShot();
    /// Called when the client quits. Resumes the script once more, which must end then.
    static void Finish();
    static void Stop();
};

}  // namespace engine
