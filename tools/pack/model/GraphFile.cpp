/*
 * Reads the JSON graph beside a model and returns it merged with the graphs it builds on.
 * ReadWithOthers follows the "like" entries from file to file and lays each file over the one it
 * names, noting every file in one list that also serves to report JSON errors. ReadGraph then
 * checks clip names and transitions. Only a graph with a "like" loses the states whose clips the
 * model lacks, along with the transitions to them.
 */
#include "pack/model/GraphFile.h"

#include <nlohmann/json.hpp>
#include <vector>

#include "pack/Inputs.h"
#include "pack/SourceFile.h"

namespace game::pack {

namespace {

using nlohmann::json;

constexpr std::size_t kMaxFiles = 10;  // that lead from one to the next

/// `read` gets the names of all files.
json ReadWithOthers(const std::filesystem::path& file, std::vector<std::filesystem::path>& read) {
    // One list grows through the whole recursion, so files that name each other in a ring end
    // here: the tenth is still read, the eleventh throws.
    if (read.size() == kMaxFiles) throw SourceError(file, 0, "includes itself");
    read.push_back(file);
    json graph = ParseObject(file, ReadWhole(file));
    const auto like = graph.find("like");
    if (like == graph.end()) return graph;
    const std::filesystem::path likeFile = file.parent_path() / like->get<std::string>();
    DeclareInput(likeFile);
    if (!std::filesystem::exists(likeFile)) throw Fault(*like, "there is no " + likeFile.string());
    json other = ReadWithOthers(likeFile, read);
    // A merge patch joins objects key by key, but replaces arrays whole and removes keys set to
    // null. A file that gives its own "layers" thus takes over none of the other's. Its "like"
    // also survives the merge.
    other.merge_patch(graph);
    return other;
}

/// Leaves only the transitions that lead to a state of the layer.
void CleanTransitions(json& owner, const char* name, const std::set<std::string>& states) {
    if (!owner.contains(name)) return;
    json kept = json::array();
    for (const json& transition : owner[name]) {
        if (states.contains(transition.at("to").get<std::string>())) kept.push_back(transition);
    }
    owner[name] = std::move(kept);
}

void RequireState(const json& transition, const std::set<std::string>& states) {
    const auto to = transition.at("to").get<std::string>();
    if (!states.contains(to)) throw Fault(transition["to"], "there is no state " + to);
}

/// Throws for a transition to a state that does not exist.
void CheckTransitions(const json& layer) {
    std::set<std::string> states;
    for (const json& state : layer.at("states")) states.insert(state.at("name"));
    // Static, because the lambda returns a reference that must stay valid after the call.
    static const json kNone = json::array();
    const auto transitionsOf = [](const json& owner, const char* name) -> const json& {
        return owner.contains(name) ? owner[name] : kNone;
    };
    for (const json& transition : transitionsOf(layer, "fromAny")) RequireState(transition, states);
    for (const json& state : layer.at("states")) {
        for (const json& transition : transitionsOf(state, "exits"))
            RequireState(transition, states);
    }
}

// A state without "clip" plays the clip of its own name, so "run" goes when there is no clip
// "run". A state with an empty clip needs none and stays.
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
    // Needs the full set of names, since a state may lead to one that comes later in the list.
    for (json& state : left) CleanTransitions(state, "exits", names);
    CleanTransitions(layer, "fromAny", names);
    layer["states"] = std::move(left);
}

}  // namespace

json ReadGraph(const std::filesystem::path& model, const std::set<std::string>& clips) {
    const std::filesystem::path file =
        std::filesystem::path(model).replace_extension(".graph.json");
    DeclareInput(file);
    if (!std::filesystem::exists(file)) return json::object();
    std::vector<std::filesystem::path> read;
    try {
        json graph = ReadWithOthers(file, read);
        if (graph.contains("clips") && !graph["clips"].is_object()) {
            throw Fault(graph["clips"], "clips must be an object");
        }
        // Only files that are made for many models speak of clips that this one lacks.
        const json own = ParseObject(file, ReadWhole(file));
        const json named = own.value("clips", json::object());
        for (const auto& [clip, details] : named.items()) {
            if (!clips.contains(clip)) throw Fault(own["clips"][clip], "there is no clip " + clip);
        }
        // Must come before states are left out: here a wrong target is still an error, while
        // afterwards its transition would vanish silently.
        if (graph.contains("layers")) {
            for (const json& layer : graph["layers"]) CheckTransitions(layer);
        }
        if (graph.erase("like") > 0 && graph.contains("layers")) {
            for (json& layer : graph["layers"]) LeaveOutStates(layer, clips);
        }
        return graph;
    } catch (const json::exception& e) {
        throw ErrorAt(read, e);
    }
}

}  // namespace game::pack
