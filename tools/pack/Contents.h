#pragma once

#include <nlohmann/json_fwd.hpp>
#include <set>
#include <string>
#include <vector>

#include "pack/BundleFile.h"

namespace game::pack {

/// What the tables of the package say of a bundle.
struct Contents {
    std::set<std::string> assets;      // their names
    std::set<std::string> references;  // resource paths that its assets name
    std::vector<std::string> sprites;  // names, if it is a list of sprites

    static Contents Of(const Entries& entries);
};

void to_json(nlohmann::json& json, const Contents& contents);
void from_json(const nlohmann::json& json, Contents& contents);

}  // namespace game::pack
