#include "pack/Tables.h"

#include <fmt/format.h>
#include <openssl/sha.h>

#include <set>
#include <string_view>

namespace game::pack {

namespace {

constexpr std::string_view kSpriteLists = "ResFile/Images/";
constexpr std::string_view kBigImages = "Res/UI/BigImage/";

std::string NameIn(const std::string& path) { return path.substr(path.rfind('/') + 1); }

/// The bundle that holds an asset: its namesake, or that of the nearest folder above it. Empty when
/// there is none.
std::string HolderOf(const std::string& reference, const Bundles& bundles) {
    const std::string name = NameIn(reference);
    for (std::string path = reference;; path.resize(path.rfind('/'))) {
        const auto found = bundles.find(path);
        if (found != bundles.end() && found->second.assets.contains(name)) return path;
        if (path.find('/') == std::string::npos) return {};
    }
}

}  // namespace

std::string RelyTable(const Bundles& bundles) {
    std::string table;
    for (const auto& [path, contents] : bundles) {
        std::set<std::string> needed;
        for (const std::string& reference : contents.references) {
            needed.insert(HolderOf(reference, bundles));
        }
        needed.erase("");
        needed.erase(path);
        if (needed.empty()) continue;
        table += path + ".velt3d\t";
        for (const std::string& each : needed) table += each + ".velt3d;";
        table += '\n';
    }
    return table;
}

std::string SpriteTable(const Bundles& bundles) {
    std::string table;
    for (const auto& [path, contents] : bundles) {
        if (!path.starts_with(kSpriteLists)) continue;
        for (std::size_t i = 0; i < contents.sprites.size(); ++i) {
            table += fmt::format("{}\t{}\t{}\n", contents.sprites[i],
                                 path.substr(kSpriteLists.size()), i);
        }
    }
    return table;
}

std::string BigImageTable(const Bundles& bundles) {
    std::string table;
    for (const auto& [path, contents] : bundles) {
        if (path.starts_with(kBigImages)) table += fmt::format("{}\t{}\n", NameIn(path), path);
    }
    return table;
}

std::string ResourceLine(const std::string& path, const std::string& fileBytes, int pack) {
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(fileBytes.data()), fileBytes.size(), digest);
    std::string hash;
    for (int i = 0; i < 16; ++i) hash += fmt::format("{:02x}", digest[i]);
    return fmt::format("{}|{}@{}|{}\n", path, hash, fileBytes.size(), pack);
}

}  // namespace game::pack
