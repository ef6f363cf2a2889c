#pragma once

#include <span>
#include <stdexcept>
#include <string>

#include "engine/Engine.h"

namespace game {

/// Which machine the client takes itself for. On a phone a scripted stand-in answers for the native
/// side.
enum class Profile { Desktop, Phone };

/// What the player asked for on the command line.
struct Options {
    engine::EngineOptions engine;
    Profile profile = Profile::Desktop;
    std::string nativeFile;  // what a phone's native side answers; empty for the usual
    std::string serverFile;  // with the addresses of a local server; empty without one
    bool developer = false;
    bool repair = false;
    // The authoring tools, of which one may run in place of the game. `file` is what it works on.
    bool blockTool = false;
    std::string sceneToPack;  // a folder
    int sceneToUnpack = 0;    // an id
    std::string file;
    std::string bundlesToCheck;  // a file that lists them
    bool help = false;
    bool classes = false;  // show what scripts can reach
};

/// The text is for the player.
class BadOption : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// `arguments` come without the program's name; the last one of a kind counts. Throws `BadOption`.
Options ReadOptions(std::span<const char* const> arguments);

/// A line per option.
std::string OptionsHelp();

}  // namespace game
