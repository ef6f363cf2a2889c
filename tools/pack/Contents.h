#pragma once

#include <nlohmann/json_fwd.hpp>
#include <set>
#include <string>
#include <vector>

#include "pack/BundleFile.h"

namespace game::pack {

/// What the tables of the package say of a bundle, and what it needs of others.
struct Contents {
    std::set<std::string> assets;      // their names
    std::set<std::string> references;  // of all entries, as are the next two
    std::set<std::string> requests;
    std::vector<std::string> sprites;

    static Contents Of(const Entries& entries);
};

void to_json(nlohmann::json& json, const Contents& contents);
void from_json(const nlohmann::json& json, Contents& contents);

/// Adds the resource paths in all `{"$asset": path}` of a template.
template <class Json>
void AddAssets(const Json& part, std::set<std::string>& paths) {
    if (const auto found = part.is_object() ? part.find("$asset") : part.end();
        found != part.end() && found->is_string()) {
        paths.insert(found->template get<std::string>());
        return;
    }
    if (!part.is_structured()) return;
    for (const Json& each : part) AddAssets(each, paths);
}

}  // namespace game::pack
