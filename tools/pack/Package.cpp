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
    const std::size_t line = ("\n" + config).find("\n" + key + "=");
    return line == std::string::npos ? line : line + key.size() + 1;
}

/// Files left from an earlier run would end up with the players.
void RequireEmpty(const fs::path& folder) {
    if (fs::exists(folder) && !fs::is_empty(folder)) throw SourceError(folder, 0, "is not empty");
}

}  // namespace

int DataVersionOf(const fs::path& folder) {
    if (!fs::exists(folder / kGameConfig)) return -1;
    const std::string config = ReadWhole(folder / kGameConfig);
    const std::size_t value = FindValue(config, "data_ver");
    return value == std::string::npos ? -1 : std::atoi(config.c_str() + value);
}

void WriteFirstPackage(const Package& package, const fs::path& out) {
    RequireEmpty(out);
    std::string config = ReadWhole(package.folder / kGameConfig);
    const std::size_t type = FindValue(config, "package_type");
    if (type == std::string::npos) {
        throw SourceError(package.folder / kGameConfig, 0, "has no package_type");
    }
    config.replace(type, config.find('\n', type) - type, "1");

    std::map<int, std::uintmax_t> bytes;
    for (const auto& [path, pack] : package.packs) {
        bytes[pack] += fs::file_size(package.folder / path);
        if (pack > 0) continue;
        WriteWhole(out / path, path == kGameConfig ? config : ReadWhole(package.folder / path));
    }
    for (const auto& [pack, size] : bytes) fmt::print("pack {}: {} bytes\n", pack, size);
}

void WriteUpdate(const fs::path& old, const Package& package, const fs::path& out) {
    RequireEmpty(out);
    const int from = DataVersionOf(old);
    const int to = DataVersionOf(package.folder);
    if (from < 0) throw SourceError(old, 0, "is no package with a data_ver");
    if (to <= from) {
        throw SourceError(package.folder / kGameConfig, 0,
                          fmt::format("data_ver must be above the old package's {}", from));
    }

    int bundles = 0;
    std::size_t size = 0;
    for (const auto& [path, pack] : package.packs) {
        const std::string bytes = ReadWhole(package.folder / path);
        const bool isBundle = path.starts_with(kDownloadable);
        if (path == kVersionFile || path.starts_with(kResourceTable)) {
            WriteWhole(out / path, bytes);
        } else if (path == kGameConfig || HasContent(old / path, bytes)) {
            continue;
        } else if (isBundle) {
            WriteWhole(out / path, bytes);
            ++bundles;
            size += bytes.size();
        } else {
            fmt::print(stderr, "{} has changed, but only a new package can replace it\n", path);
        }
    }
    fmt::print("update from {} to {}: {} bundles, {} bytes\n", from, to, bundles, size);
}

}  // namespace game::pack
