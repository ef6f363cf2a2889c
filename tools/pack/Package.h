#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace game::pack {

inline constexpr std::string_view kBundleEnding = ".velt3d";
/// The folder of the bundles that an update can replace.
inline constexpr std::string_view kDownloadable = "hot_fix_file/";
inline constexpr char kResourceTable[] = "hot_fix_file.ver";
inline constexpr char kVersionFile[] = "allver.ver";
inline constexpr char kGameConfig[] = "game_config.txt";

/// What the local server reads of the sources, in their own folders. No part of what players get.
inline constexpr char kServerFolder[] = ".server";

/// What templates call the bundle in that file of a package.
std::string ResourcePathOf(std::string_view path);

/// A package that has been packed.
struct Package {
    std::filesystem::path folder;
    std::map<std::string, int> packs;  // the resource pack of each file, by its path in the folder
};

/// The "data_ver" in the configuration of a package or its source; -1 without one.
int DataVersionOf(const std::filesystem::path& folder);
/// The same with "game_ver", the version of the client that it comes with.
int GameVersionOf(const std::filesystem::path& folder);

/// Writes the small package that players install: all but the resource packs from 1 on, which its
/// configuration tells the client to download.
void WriteFirstPackage(const Package& package, const std::filesystem::path& out);

/// Writes what a file server that holds the package `old` lacks to offer `package`: the changed and
/// the new bundles, the resource table and the version. Throws `SourceError` when the data version
/// was not raised.
void WriteUpdate(const std::filesystem::path& old, const Package& package,
                 const std::filesystem::path& out);

}  // namespace game::pack
