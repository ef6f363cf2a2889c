#pragma once

#include <cstddef>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "pack/Contents.h"

namespace game::pack {

// The texts of the tables that come with a package. Bundles are named by their resource paths.
using Bundles = std::map<std::string, const Contents*>;

/// The only folder in which the client looks for lists of sprites.
inline constexpr std::string_view kSpriteLists = "ResFile/Images/";

/// The bundle that holds an asset: its namesake, or that of the nearest folder above it. Empty when
/// there is none.
std::string HolderOf(const std::string& reference, const Bundles& bundles);
/// The bundles that have to be loaded before this one.
std::set<std::string> NeededBy(const std::string& bundle, const Bundles& bundles);
/// The same for all of them.
std::string RelyTable(const Bundles& bundles);
/// In which list each sprite stands, and where in it.
std::string SpriteTable(const Bundles& bundles);
/// Where the large images lie.
std::string BigImageTable(const Bundles& bundles);

/// The first 32 hexadecimal digits of the SHA-256.
std::string HashOf(const std::string& bytes);
/// Hash and size of a bundle file, as they stand in the resource table.
std::string DigestOf(const std::string& fileBytes);

}  // namespace game::pack
