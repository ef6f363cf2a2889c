#pragma once

#include <string>
#include <vector>

namespace game::server {

struct World;

/// Compares the tables with each other and with the maps' ground. Each fault names the file and the
/// row; a player would stand in a wall, or go through a portal to nowhere.
std::vector<std::string> FaultsOf(const World& world);

}  // namespace game::server
