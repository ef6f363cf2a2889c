/*
 * Derives what is handed out from a finished package: the small one that players install, or an
 * update to an older one. Both go through the package's list of packs and copy the files that
 * belong, after making sure that the target folder is empty and the configuration fits. The
 * configuration is treated as text with KEY=VALUE lines, in which values are found and replaced by
 * position. Unfit input is thrown as a SourceError, while changes that an update cannot carry are
 * only printed.
 */
#include "pack/Package.h"

#include <fmt/format.h>

#include <cstdint>
#include <cstdio>
#include <cstdlib>

#include "pack/SourceFile.h"

namespace game::pack {

namespace fs = std::filesystem;

namespace {

/// Where the value of a key begins in a configuration; `npos` when the key is missing.
std::size_t FindValue(const std::string& config, const std::string& key) {
    // The added line break lets a key on the first line match too. It also shifts positions by
    // one, so the hit is where the key begins in the config itself. With a=1 on the first line and
    // data_ver=7 on the second, the hit is 4 and the value begins at 4 + 8 + 1 = 13.
    const std::size_t line = ("\n" + config).find("\n" + key + "=");
    return line == std::string::npos ? line : line + key.size() + 1;
}

int NumberIn(const fs::path& folder, const std::string& key) {
    if (!fs::exists(folder / kGameConfig)) return -1;
    const std::string config = ReadText(folder / kGameConfig);
    const std::size_t value = FindValue(config, key);
    // Reading stops at the end of the digits; a value that does not begin with a number gives 0,
    // not -1.
    return value == std::string::npos ? -1 : std::atoi(config.c_str() + value);
}

/// A configuration without its data version, which differs in each update.
std::string WithoutDataVersion(std::string config) {
    const std::size_t value = FindValue(config, "data_ver");
    // On a last line without a line break, find gives npos; the huge count that results is cut off
    // at the end of the text.
    if (value != std::string::npos) config.erase(value, config.find('\n', value) - value);
    return config;
}

/// What an update cannot bring, since only the bundles of one folder can be replaced.
void TellOfOtherChanges(const fs::path& old, const Package& package) {
    const auto tell = [](const std::string& path, const char* change) {
        fmt::print(stderr, "{} {}, but only a new package can replace it\n", path, change);
    };
    const auto isFixed = [](const std::string& path) {
        return !path.starts_with(kDownloadable) && !path.starts_with(kResourceTable) &&
               path != kVersionFile;
    };
    for (const auto& [path, pack] : package.packs) {
        if (!isFixed(path)) continue;
        if (!fs::exists(old / path)) {
            tell(path, "is new");
        } else if (path == kGameConfig
                       ? WithoutDataVersion(ReadText(old / path)) !=
                             WithoutDataVersion(ReadText(package.folder / path))
                       : !HasContent(old / path, ReadWhole(package.folder / path))) {
            tell(path, "has changed");
        }
    }
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(old)) {
        const std::string path = entry.path().lexically_relative(old).generic_string();
        // Paths that begin with a dot, such as those in the server's folder, are no part of what
        // players get.
        if (!entry.is_regular_file() || path.starts_with('.') || !isFixed(path)) continue;
        if (!package.packs.contains(path)) tell(path, "has been deleted");
    }
}

/// Files left from an earlier run would end up with the players.
void RequireEmpty(const fs::path& folder) {
    if (fs::exists(folder) && !fs::is_empty(folder)) throw SourceError(folder, 0, "is not empty");
}

}  // namespace

std::string ResourcePathOf(std::string_view path) {
    // The caller must pass a path that has the bundle ending: hot_fix_file/ui/menu.velt3d becomes
    // ui/menu.
    path.remove_suffix(kBundleEnding.size());
    if (path.starts_with(kDownloadable)) path.remove_prefix(kDownloadable.size());
    return std::string(path);
}

int DataVersionOf(const fs::path& folder) { return NumberIn(folder, "data_ver"); }

int GameVersionOf(const fs::path& folder) { return NumberIn(folder, "game_ver"); }

void WriteFirstPackage(const Package& package, const fs::path& out) {
    RequireEmpty(out);
    std::string config = ReadText(package.folder / kGameConfig);
    const std::size_t type = FindValue(config, "package_type");
    if (type == std::string::npos) {
        throw SourceError(package.folder / kGameConfig, 0, "has no package_type");
    }
    config.replace(type, config.find('\n', type) - type, "1");

    std::map<int, std::uintmax_t> bytes;
    for (const auto& [path, pack] : package.packs) {
        bytes[pack] += fs::file_size(package.folder / path);
        // The sizes cover all packs, but only files of pack 0 and below are copied.
        if (pack > 0) continue;
        WriteWhole(out / path, path == kGameConfig ? config : ReadWhole(package.folder / path));
    }
    for (const auto& [pack, size] : bytes) fmt::print("pack {}: {} bytes\n", pack, size);
}

void WriteUpdate(const fs::path& old, const Package& package, const fs::path& out) {
    RequireEmpty(out);
    const int from = DataVersionOf(old);
    const int to = DataVersionOf(package.folder);
    if (from < 0) throw SourceError(old, 0, "is not a package with a data_ver");
    // A new package without a data_ver has -1 and is refused here too.
    if (to <= from) {
        throw SourceError(package.folder / kGameConfig, 0,
                          fmt::format("data_ver must be above the old package's {}", from));
    }

    TellOfOtherChanges(old, package);
    int bundles = 0;
    std::size_t size = 0;
    for (const auto& [path, pack] : package.packs) {
        const bool isBundle = path.starts_with(kDownloadable);
        const bool isTable = path == kVersionFile || path.starts_with(kResourceTable);
        if (!isBundle && !isTable) continue;
        const std::string bytes = ReadWhole(package.folder / path);
        // Bundles are written only when they differ; the tables are written even when they are
        // equal.
        if (isBundle && HasContent(old / path, bytes)) continue;
        WriteWhole(out / path, bytes);
        if (!isBundle) continue;
        ++bundles;
        size += bytes.size();
    }
    fmt::print("update from {} to {}: {} bundles, {} bytes\n", from, to, bundles, size);
}

}  // namespace game::pack
