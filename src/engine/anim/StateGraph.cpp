/*
 * Turns the JSON text of a state graph into linked data that state machines can run without
 * looking names up again. Parse fills the plain fields, then linking hashes the names and adds the
 * places of targets and parameters in their lists. SetClips is a second step: it gathers the
 * joints of the clips into one list and gives each state the place of its clip. StateMachine
 * builds its bones from that list when it first poses, so the clips have to be set before.
 */
#include "engine/anim/StateGraph.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <memory>
#include <utility>

#include "engine/anim/StateMachine.h"
#include "engine/base/ByteReader.h"
#include "engine/base/Class.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"

namespace engine {

StateGraph& StateGraph::Parse(std::string_view json, std::string name) {
    const Value text = ParseJson(json);
    const auto* fields = text.If<std::shared_ptr<const ValueMap>>();
    if (fields == nullptr) throw DataError("a state graph is one JSON object");
    const LogPlace place(name);
    StateGraph& graph = Asset::Make<StateGraph>(std::move(name));
    // The graph exists as an asset from here on, so a failure in filling or linking has to destroy
    // it before the error goes on to the caller.
    try {
        Class::Of<StateGraphData>().Fill(static_cast<StateGraphData*>(&graph), **fields);
        graph.Link();
    } catch (const std::exception&) {
        DestroyNow(&graph);
        throw;
    }
    return graph;
}

// Parameters come first because ReadCondition looks them up, and a machine keeps its own values at
// the same places. This appends to the lists, so it runs once for a graph.
void StateGraph::Link() {
    for (const auto* names : {&bools, &ints, &floats, &triggers}) {
        for (const std::string& each : *names) {
            parameters_.push_back({StateMachine::Hash(each), names == &triggers});
        }
    }
    for (Layer& layer : layers) {
        // A machine starts a layer in its first state, which must therefore exist.
        if (layer.states.empty()) throw DataError(layer.name + " has no state");
        for (Transition& transition : layer.fromAny) LinkTransition(transition, layer);
        for (State& state : layer.states) {
            state.nameHash = StateMachine::Hash(state.name);
            state.pathHash = StateMachine::Hash(layer.name + "." + state.name);
            state.tagHash = state.tag.empty() ? 0 : StateMachine::Hash(state.tag);
            for (Transition& transition : state.exits) LinkTransition(transition, layer);
        }
    }
}

void StateGraph::LinkTransition(Transition& transition, const Layer& layer) const {
    const auto target = std::ranges::find(layer.states, transition.to, &State::name);
    if (target == layer.states.end()) throw DataError("there is no state " + transition.to);
    transition.target = static_cast<std::size_t>(target - layer.states.begin());
    for (const std::string& text : transition.when)
        transition.conditions.push_back(ReadCondition(text));
    // Without this, a transition that names neither a condition nor a time would hold at once; now
    // it waits for one full pass of its state.
    if (transition.when.empty() && transition.after == 0) transition.after = 1;
}

// "speed > 0.5" gives the name speed, IsMore and 0.5; "!grounded" gives IsOff, and a bare
// "grounded" stays IsOn. The name ends at the first space, so a parameter with a space in its name
// cannot be tested.
StateGraph::Condition StateGraph::ReadCondition(std::string_view text) const {
    using Test = Condition::Test;
    Condition condition;
    std::string_view name = text;
    if (const std::size_t space = text.find(' '); space != std::string_view::npos) {
        constexpr std::pair<std::string_view, Test> kTests[] = {{" == ", Test::Equals},
                                                                {" != ", Test::Differs},
                                                                {" < ", Test::IsLess},
                                                                {" > ", Test::IsMore}};
        name = text.substr(0, space);
        const auto* test = std::ranges::find_if(
            kTests, [&](const auto& each) { return text.substr(space).starts_with(each.first); });
        if (test == std::end(kTests)) throw DataError(fmt::format("what is \"{}\"?", text));
        const auto value = ParseFloat(text.substr(space + test->first.size()));
        if (!value) throw DataError(fmt::format("\"{}\" has no number to compare with", text));
        condition.test = test->second;
        condition.value = *value;
    } else if (name.starts_with('!')) {
        name.remove_prefix(1);
        condition.test = Test::IsOff;
    }
    const auto parameter =
        std::ranges::find(parameters_, StateMachine::Hash(name), &Parameter::hash);
    if (parameter == parameters_.end()) throw DataError(fmt::format("there is no {}", name));
    condition.parameter = static_cast<std::size_t>(parameter - parameters_.begin());
    return condition;
}

void StateGraph::SetClips(const std::vector<Handle<Clip>>& clips) {
    clips_.clear();
    joints_.clear();
    for (const Handle<Clip>& each : clips) {
        if (const Clip* clip = each.get()) {
            clips_.push_back({clip, Bones::AddJoints(*clip, joints_)});
        }
    }
    for (Layer& layer : layers) {
        for (State& state : layer.states) {
            const std::string& name = state.clip.value_or(state.name);
            const auto clip = std::ranges::find_if(
                clips_, [&](const BoundClip& bound) { return bound.clip->Name() == name; });
            state.clipIndex = clip != clips_.end() ? static_cast<int>(clip - clips_.begin()) : -1;
            if (clip == clips_.end() && !name.empty()) Log::Error("there is no clip " + name, this);
        }
    }
}

}  // namespace engine
