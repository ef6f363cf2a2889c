#pragma once

#include <functional>
#include <string>

#include "engine/base/Value.h"

namespace engine {

/// A Lua file that uses the client as a person would. It runs beside the frames in an environment
/// of its own and needs nothing of the game to be up. docs/playing.md lists what it can call. An
/// error or a failed wait ends the client with exit code 1.
class PlayScript {
public:
    /// Doors to what lies above. An empty one gives nil.
    struct Doors {
        /// Runs code in the game's own scripts and gives its first result. Throws what they throw.
        std::function<Value(const std::string& code)> lua;
        /// A command to the local server; gives its answer.
        std::function<std::string(const std::string& line)> server;
    };

    static void Start(const std::string& file, const std::string& shotsFolder);
    static void SetDoors(Doors doors);
    /// Goes on where the script waits. The frame calls it, before it takes in the input.
    static void RunFrame();
    static void Stop();
};

}  // namespace engine
