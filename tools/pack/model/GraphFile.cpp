#include "pack/model/GraphFile.h"

#include <nlohmann/json.hpp>

#include "pack/Inputs.h"
#include "pack/SourceFile.h"

namespace game::pack {

namespace {

using nlohmann::json;

constexpr int kMostFiles = 10;  // that lead from one to the next

json ReadWithOthers(const std::filesystem::path& file, int depth = 0) {
    if (depth == kMostFiles) throw SourceError(file, 0, "takes over from itself");
    json graph = ParseObject(file, ReadWhole(file));
    const auto like = graph.find("like");
    if (like == graph.end()) return graph;
    json other = ReadWithOthers(file.parent_path() / like->get<std::string>(), depth + 1);
    other.merge_patch(graph);
    return other;
}

/// Leaves only the ways that lead to a state of the layer.
void CleanWays(json& owner, const char* name, const std::set<std::string>& states) {
    if (!owner.contains(name)) return;
    json ways = json::array();
    for (const json& way : owner[name]) {
        if (states.contains(way.at("to").get<std::string>())) ways.push_back(way);
    }
    owner[name] = std::move(ways);
}

void LeaveOutStates(json& layer, const std::set<std::string>& clips) {
    json left = json::array();
    std::set<std::string> names;
    for (const json& state : layer.at("states")) {
        const auto name = state.at("name").get<std::string>();
        const std::string clip = state.value("clip", name);
        if (!clip.empty() && !clips.contains(clip)) continue;
        names.insert(name);
        left.push_back(state);
    }
    for (json& state : left) CleanWays(state, "exits", names);
    CleanWays(layer, "fromAny", names);
    layer["states"] = std::move(left);
}

}  // namespace

json ReadGraph(const std::filesystem::path& model, const std::set<std::string>& clips) {
    const std::filesystem::path file =
        std::filesystem::path(model).replace_extension(".graph.json");
    DeclareInput(file);
    if (!std::filesystem::exists(file)) return json::object();
    try {
        json graph = ReadWithOthers(file);
        if (graph.erase("like") > 0 && graph.contains("layers")) {
            for (json& layer : graph["layers"]) LeaveOutStates(layer, clips);
        }
        return graph;
    } catch (const json::exception& e) {
        throw SourceError(file, 0, e.what());
    }
}

}  // namespace game::pack
