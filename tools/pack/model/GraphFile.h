#pragma once

#include <filesystem>
#include <nlohmann/json_fwd.hpp>
#include <set>
#include <string>

namespace game::pack {

/// What "hero.graph.json" beside "hero.glb" says, with what it takes over from others; an empty
/// object when there is none. Others may speak of states for which this model has no clip: they are
/// left out.
nlohmann::json ReadGraph(const std::filesystem::path& model, const std::set<std::string>& clips);

}  // namespace game::pack
