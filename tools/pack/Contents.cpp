/*
 * Sums up the entries of a bundle as names and turns that summary into JSON and back. Empty
 * requests and sprites are left out when writing, so reading takes those two keys as optional and
 * the other two as required.
 */
#include "pack/Contents.h"

#include <nlohmann/json.hpp>

namespace game::pack {

using nlohmann::json;

Contents Contents::Of(const Entries& entries) {
    Contents contents;
    for (const auto& [name, entry] : entries) {
        contents.assets.insert(name);
        contents.references.insert(entry.references.begin(), entry.references.end());
        contents.requests.insert(entry.requests.begin(), entry.requests.end());
        // The list does not say which entry it belongs to, so it is kept only for a bundle of one.
        if (entries.size() == 1) contents.sprites = entry.sprites;
    }
    return contents;
}

void to_json(json& json, const Contents& contents) {
    json["assets"] = contents.assets;
    json["references"] = contents.references;
    if (!contents.requests.empty()) json["requests"] = contents.requests;
    if (!contents.sprites.empty()) json["sprites"] = contents.sprites;
}

void from_json(const json& json, Contents& contents) {
    json.at("assets").get_to(contents.assets);
    json.at("references").get_to(contents.references);
    contents.requests = json.value("requests", contents.requests);
    contents.sprites = json.value("sprites", contents.sprites);
}

}  // namespace game::pack
