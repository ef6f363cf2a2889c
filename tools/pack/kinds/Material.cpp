/*
 * Checks JSON sources and writes them out again without their layout; for a material it also notes
 * the textures as references of its entry.
 */
#include <nlohmann/json.hpp>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

std::string PackJson(const std::filesystem::path& file) {
    return ParseObject(file, ReadWhole(file)).dump();
}

Entries PackMaterial(const Source& source) {
    const nlohmann::json material = ParseObject(source.file, ReadWhole(source.file));
    BundleEntry entry{"material", material.dump()};
    try {
        if (!material.at("shader").is_string())
            throw Fault(material["shader"], "a shader is a name");
        if (material.contains("textures")) {
            // The converted map is thrown away: the conversion fails unless all textures are
            // strings, which the loop below relies on.
            material["textures"].get<std::map<std::string, std::string>>();
            for (const nlohmann::json& texture : material["textures"]) {
                entry.references.insert(texture);
            }
        }
    } catch (const nlohmann::json::exception& e) {
        throw ErrorAt({source.file}, e);
    }
    return {{source.name, std::move(entry)}};
}

}  // namespace game::pack
