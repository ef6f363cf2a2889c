#pragma once

struct lua_State;

namespace engine {

class Lua;

/// For developers: says where a script is that keeps the client from its next frame. It stops
/// nothing. No script has a hook before a frame has kept the main thread busy for so long.
class SlowScripts {
public:
    /// Watches the scripts of an environment that lasts as long as the process. Main thread.
    static void Watch(const Lua& lua, float seconds = 5);
    /// To be called at the start of each frame from then on.
    static void NextFrame();

    /// Puts functions in the place of those of the coroutine library that run another stack, so
    /// that the running ones are known.
    static void FollowCoroutines(lua_State* state);
};

}  // namespace engine
