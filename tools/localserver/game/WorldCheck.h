#pragma once

#include <string>
#include <vector>

namespace game::server {

struct World;

/// What is no mistake if a script of the game has that name, which only the packer can tell.
struct Doubt {
    std::string name;
    bool isFault = true;  // else it keeps nothing out of the package
    std::string text;
};

/// Each text names the file and the row.
struct Findings {
    std::vector<std::string> faults;
    std::vector<Doubt> doubts;
};

/// Compares the tables with each other and with the maps' ground: a player would stand in a wall,
/// or go through a portal to nowhere.
Findings Examine(const World& world);

}  // namespace game::server
