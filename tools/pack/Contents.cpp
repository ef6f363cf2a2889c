#include "pack/Contents.h"

#include <nlohmann/json.hpp>

namespace game::pack {

namespace {

using nlohmann::json;

/// `{"$asset": path}`, wherever it stands in a template.
void AddAssets(const json& part, std::set<std::string>& references) {
    if (const auto found = part.is_object() ? part.find("$asset") : part.end();
        found != part.end() && found->is_string()) {
        references.insert(*found);
        return;
    }
    if (!part.is_structured()) return;
    for (const json& each : part) AddAssets(each, references);
}

void AddTexts(const json& list, std::set<std::string>& references) {
    for (const json& each : list) {
        if (each.is_string()) references.insert(each);
    }
}

/// The names of the images that a template gives out under their numbers.
std::vector<std::string> SpritesOf(const json& prefab) {
    std::vector<std::string> sprites;
    for (const json& component : prefab.value("components", json::array())) {
        if (component.value("class", json()) != "SpriteManager_Node") continue;
        for (const json& sprite : component.value("SpriteList", json::array())) {
            const std::string path = sprite.value("$asset", "");
            sprites.push_back(path.substr(path.rfind('/') + 1));
        }
    }
    return sprites;
}

}  // namespace

Contents Contents::Of(const Entries& entries) {
    Contents contents;
    for (const auto& [name, entry] : entries) {
        contents.assets.insert(name);
        if (entry.kind == "template") {
            const json prefab = json::parse(entry.bytes);
            AddAssets(prefab, contents.references);
            if (entries.size() == 1) contents.sprites = SpritesOf(prefab);
        } else if (entry.kind == "material") {
            AddTexts(json::parse(entry.bytes).value("textures", json::object()),
                     contents.references);
        } else if (entry.kind == "sprite") {
            contents.references.insert(json::parse(entry.bytes).value("texture", ""));
        } else if (entry.kind == "graph") {
            AddTexts(json::parse(entry.bytes).value("clips", json::array()), contents.references);
        }
    }
    return contents;
}

void to_json(json& json, const Contents& contents) {
    json["assets"] = contents.assets;
    json["references"] = contents.references;
    json["sprites"] = contents.sprites;
}

void from_json(const json& json, Contents& contents) {
    json.at("assets").get_to(contents.assets);
    json.at("references").get_to(contents.references);
    json.at("sprites").get_to(contents.sprites);
}

}  // namespace game::pack
