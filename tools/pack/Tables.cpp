#include "pack/Tables.h"

#include <fmt/format.h>
#include <openssl/sha.h>

#include <set>
#include <string_view>

namespace game::pack {

namespace {

constexpr std::string_view kBigImages = "Res/UI/BigImage/";

std::string NameIn(const std::string& path) { return path.substr(path.rfind('/') + 1); }

}  // namespace

std::string HolderOf(const std::string& reference, const Bundles& bundles) {
    const std::string name = NameIn(reference);
    for (std::string path = reference;; path.resize(path.rfind('/'))) {
        const auto found = bundles.find(path);
        if (found != bundles.end() && found->second->assets.contains(name)) return path;
        if (path.find('/') == std::string::npos) return {};
    }
}

std::set<std::string> NeededBy(const std::string& bundle, const Bundles& bundles) {
    std::set<std::string> needed;
    for (const std::string& reference : bundles.at(bundle)->references) {
        needed.insert(HolderOf(reference, bundles));
    }
    needed.erase("");
    needed.erase(bundle);
    return needed;
}

std::string RelyTable(const Bundles& bundles) {
    std::string table;
    for (const auto& [path, contents] : bundles) {
        const std::set<std::string> needed = NeededBy(path, bundles);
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
        for (std::size_t i = 0; i < contents->sprites.size(); ++i) {
            table += fmt::format("{}\t{}\t{}\n", contents->sprites[i],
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

std::string HashOf(const std::string& bytes) {
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest);
    return fmt::format("{:02x}", fmt::join(digest, digest + 16, ""));
}

std::string DigestOf(const std::string& fileBytes) {
    return fmt::format("{}@{}", HashOf(fileBytes), fileBytes.size());
}

}  // namespace game::pack
