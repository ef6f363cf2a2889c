#pragma once

#include <string>
#include <string_view>

namespace game {

/// What belongs to one build of the game and not into its source: keys, salts, default addresses.
/// They stand in a file of the installed package, one "key=value" per line; lines that begin with #
/// are notes. None of them is ever logged.
class BuildSettings {
public:
    /// Before anything asks for a setting; afterwards any thread may.
    static void Read(const std::string& file);

    /// Empty when there is none.
    static const std::string& Get(std::string_view key);
};

}  // namespace game
