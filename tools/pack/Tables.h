#pragma once

#include <cstddef>
#include <map>
#include <string>

#include "pack/Contents.h"

namespace game::pack {

// The texts of the tables that come with a package. Bundles are named by their resource paths.
using Bundles = std::map<std::string, Contents>;

/// Which bundles each one needs to be loaded first.
std::string RelyTable(const Bundles& bundles);
/// In which list each sprite stands, and where in it.
std::string SpriteTable(const Bundles& bundles);
/// Where the large pictures lie.
std::string BigImageTable(const Bundles& bundles);

/// The line of the resource table for a bundle file.
std::string ResourceLine(const std::string& path, const std::string& fileBytes, int pack);

}  // namespace game::pack
