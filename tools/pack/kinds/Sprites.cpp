/*
 * Splits a sheet of sprites into one "sprite" entry for each name, after checking its places, and
 * hands JSON errors to ErrorAt with the source's path.
 */
#include <algorithm>
#include <nlohmann/json.hpp>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

using nlohmann::json;

namespace {

void RequireFour(const json& numbers) {
    if (!numbers.is_array() || numbers.size() != 4 ||
        !std::ranges::all_of(numbers, &json::is_number)) {
        throw Fault(numbers, "it must be a list of 4 numbers");
    }
}

}  // namespace

Entries PackSprites(const Source& source) {
    const json sheet = ParseObject(source.file, ReadWhole(source.file));
    Entries entries;
    try {
        const auto texture = sheet.at("texture").get<std::string>();
        for (const auto& [name, place] : sheet.at("sprites").items()) {
            RequireFour(place.at("at"));
            // A constant JSON object may not be indexed with a key that it lacks, hence the
            // `contains`.
            if (place.contains("border")) RequireFour(place["border"]);
            for (const auto& [key, value] : place.items()) {
                if (key != "at" && key != "border" && key != "density")
                    throw Fault(value, "a sprite has no " + key);
            }
            // A copy, since the sheet is constant. A sprite's own "texture" was refused above, so
            // the next line overwrites nothing.
            json sprite = place;
            sprite["texture"] = texture;
            entries[name] = {"sprite", sprite.dump(), {texture}};
        }
    } catch (const json::exception& e) {
        throw ErrorAt({source.file}, e);
    }
    return entries;
}

}  // namespace game::pack
