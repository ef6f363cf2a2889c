#include <nlohmann/json.hpp>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

Entries PackSprites(const Source& source) {
    const nlohmann::json sheet = ParseObject(source.file, ReadWhole(source.file));
    Entries entries;
    try {
        for (const auto& [name, place] : sheet.at("sprites").items()) {
            nlohmann::json sprite = place;
            sprite["texture"] = sheet.at("texture").get<std::string>();
            if (sprite.at("at").size() != 4) throw std::invalid_argument("4 numbers are a place");
            entries[name] = {"sprite", sprite.dump()};
        }
    } catch (const std::exception& e) {
        throw SourceError(source.file, 0, e.what());
    }
    return entries;
}

}  // namespace game::pack
