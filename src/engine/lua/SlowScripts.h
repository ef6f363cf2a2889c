#pragma once

namespace engine {

class Lua;

/// For developers: says where a script is that keeps the client from its next frame. It stops
/// nothing. No script has a hook before a frame has kept the main thread busy for so long.
class SlowScripts {
public:
    /// Watches the scripts of an environment that lasts as long as the process, and has run none
    /// yet. Main thread.
    static void Watch(const Lua& lua, float seconds = 5);
    /// To be called at the start of each frame from then on.
    static void NextFrame();
};

}  // namespace engine
