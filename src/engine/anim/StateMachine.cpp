/*
 * Runs a figure through its state graph. In a step, each layer answers the request that Play or
 * CrossFade left, moves its states forward, collects clip events and then tests transitions
 * against the parameters; after that used triggers are cleared and the blended pose is written if
 * it is to be shown. The states that a layer plays point into the graph, so setting a graph
 * rebuilds the layers. Bones, renderers and rest pose are bound late, when the figure is first
 * posed.
 */
#include "engine/anim/StateMachine.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <glm/gtc/quaternion.hpp>
#include <utility>

#include "engine/anim/ClipEvents.h"
#include "engine/draw/SkinnedMeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

constexpr float kFastest = 100;
constexpr float kLongestStep = 3600;

/// From one pose to another; rotations on the shorter way.
void Blend(Pose& pose, const Pose& to, float t) {
    for (std::size_t i = 0; i < pose.size(); ++i) {
        Placement& from = pose[i];
        from.position += (to[i].position - from.position) * t;
        from.scale += (to[i].scale - from.scale) * t;
        // A quaternion and its negative are the same turn. With a dot product below 0 the sign is
        // flipped, so at t = 0.25 the weights are 0.75 and -0.25 and the joint does not go the
        // long way round.
        const float side = glm::dot(from.rotation, to[i].rotation) < 0 ? -t : t;
        from.rotation = from.rotation * (1 - t) + to[i].rotation * side;
    }
}

/// The figures of a crowd read their pose of rest in each frame, so those of a kind share it.
std::shared_ptr<const Pose> Share(const Pose& pose) {
    static auto& known = *new std::vector<std::weak_ptr<const Pose>>;
    std::erase_if(known, [](const auto& each) { return each.expired(); });
    for (const auto& each : known) {
        if (auto shared = each.lock(); *shared == pose) return shared;
    }
    auto made = std::make_shared<const Pose>(pose);
    known.push_back(made);
    return made;
}

}  // namespace

bool StateRecord::IsNamed(std::string_view name) const {
    const int hash = StateMachine::Hash(name);
    return nameHash != 0 && (hash == nameHash || hash == pathHash);
}

// This is 32-bit FNV-1a, where the unsigned product wraps. The cast to unsigned char keeps bytes
// above 127 from being sign-extended, which would make the number depend on the platform.
int StateMachine::Hash(std::string_view text) {
    std::uint32_t hash = 2166136261u;
    for (const char each : text) hash = (hash ^ static_cast<unsigned char>(each)) * 16777619u;
    return static_cast<int>(hash);
}

void StateMachine::SetGraph(StateGraph* graph) {
    graph_ = graph;
    bones_.reset();
    Restart();
}

void StateMachine::Restart() {
    const StateGraph* graph = graph_.get();
    // The layers point into the states of a graph, so they go even when there is no new one.
    // Parameters fall back to 0.
    layers_.clear();
    parameters_.clear();
    hasPose_ = false;
    if (graph == nullptr) return;
    parameters_.resize(graph->Parameters().size());
    for (const StateGraph::Layer& layer : graph->layers) {
        layers_.push_back({.weight = layer.weight, .current = {&layer.states.front()}});
    }
}

void StateMachine::OnEnabled() {
    Animated::OnEnabled();
    hasPose_ = false;
}

// --- What is asked of it ---

bool StateMachine::Play(std::string_view state, int layer, float normalizedTime) {
    return Ask(Hash(state), layer, normalizedTime, -1);
}

bool StateMachine::Play(int stateHash, int layer, float normalizedTime) {
    return Ask(stateHash, layer, normalizedTime, -1);
}

bool StateMachine::CrossFade(std::string_view state, float seconds, int layer) {
    return Ask(Hash(state), layer, 0, std::max(seconds, 0.0f));
}

// Only leaves a request, which Answer takes up in the layer's next step; a second one before that
// replaces the first. Seconds of -1 mark a Play, 0 or more a cross-fade, which is why CrossFade
// clamps its value.
bool StateMachine::Ask(int stateHash, int layer, float normalizedTime, float seconds) {
    const StateGraph* graph = graph_.get();
    if (graph == nullptr) return false;
    for (std::size_t i = 0; i < layers_.size(); ++i) {
        if (layer >= 0 && static_cast<std::size_t>(layer) != i) continue;
        for (const StateGraph::State& state : graph->layers[i].states) {
            if (state.nameHash != stateHash && state.pathHash != stateHash) continue;
            layers_[i].request = {&state, std::isfinite(normalizedTime) ? normalizedTime : 0,
                                  seconds};
            return true;
        }
    }
    return false;
}

void StateMachine::Advance(float seconds) {
    ClipEvents events;
    Move(seconds > 0 ? std::min(seconds, kLongestStep) : 0, events, true);
    events.Fire();
}

std::size_t StateMachine::Find(int parameter) const {
    const StateGraph* graph = graph_.get();
    if (graph == nullptr) return parameters_.size();
    const auto& all = graph->Parameters();
    const auto found = std::ranges::find(all, parameter, &StateGraph::Parameter::hash);
    return static_cast<std::size_t>(found - all.begin());
}

double StateMachine::Get(int parameter) const {
    const std::size_t place = Find(parameter);
    return place < parameters_.size() ? parameters_[place].value : 0;
}

int StateMachine::GetInt(int parameter) const { return ToInt(Get(parameter)); }

void StateMachine::Set(int parameter, double value) {
    const std::size_t place = Find(parameter);
    if (place < parameters_.size()) parameters_[place].value = value;
}

// --- What it tells ---

const StateMachine::Layer* StateMachine::FindLayer(int layer) const {
    const bool isThere = layer >= 0 && static_cast<std::size_t>(layer) < layers_.size();
    return isThere && graph_ ? &layers_[static_cast<std::size_t>(layer)] : nullptr;
}

StateRecord StateMachine::Current(int layer) const {
    const Layer* found = FindLayer(layer);
    return found != nullptr ? RecordOf(found->current) : StateRecord();
}

StateRecord StateMachine::Next(int layer) const {
    const Layer* found = FindLayer(layer);
    return found != nullptr ? RecordOf(found->next) : StateRecord();
}

bool StateMachine::IsInTransition(int layer) const {
    const Layer* found = FindLayer(layer);
    return found != nullptr && found->next.state != nullptr;
}

void StateMachine::SetLayerWeight(int layer, float weight) {
    if (FindLayer(layer) != nullptr) layers_[static_cast<std::size_t>(layer)].weight = weight;
}

const StateGraph::BoundClip* StateMachine::BoundClipOf(const Playing& playing) const {
    const int index = playing.state->clipIndex;
    return index >= 0 ? &graph_->Clips()[static_cast<std::size_t>(index)] : nullptr;
}

const Clip* StateMachine::ClipOf(const Playing& playing) const {
    const StateGraph::BoundClip* bound = BoundClipOf(playing);
    return bound != nullptr ? bound->clip.get() : nullptr;
}

StateRecord StateMachine::RecordOf(const Playing& playing) const {
    const StateGraph::State* state = playing.state;
    if (state == nullptr) return {};
    const Clip* clip = ClipOf(playing);
    return {.nameHash = state->nameHash,
            .pathHash = state->pathHash,
            .tagHash = state->tagHash,
            .normalizedTime = static_cast<float>(playing.passes),
            .length = clip != nullptr && state->speed > 0 ? clip->length / state->speed : 0,
            .speed = state->speed,
            .speedFactor = speed,
            .loop = clip != nullptr && clip->loop};
}

std::vector<Handle<Clip>> StateMachine::Clips() const {
    std::vector<Handle<Clip>> clips;
    if (graph_) {
        for (const StateGraph::BoundClip& each : graph_->Clips()) clips.push_back(each.clip);
    }
    return clips;
}

bool StateMachine::HasClip(std::string_view name) const {
    return std::ranges::any_of(
        Clips(), [&](const Handle<Clip>& clip) { return clip && clip->Name() == name; });
}

// --- A step ---

void StateMachine::Step(float seconds, ClipEvents& events) {
    // Culling::Pose keeps time and events going unseen and leaves out the writing of the pose;
    // Culling::Everything stops both. A figure without a pose counts as seen, so that it gets its
    // first one.
    const bool isSeen = culling == Culling::Nothing || !hasPose_ || IsSeen();
    if (isSeen || culling == Culling::Pose) Move(seconds, events, isSeen);
}

void StateMachine::Move(float seconds, ClipEvents& events, bool isSeen) {
    const StateGraph* graph = graph_.get();
    if (graph == nullptr) return;
    // The factor is capped: 0.02 s at speed 250 pass as 2 s. With 0 here, requests and transitions
    // are still handled.
    const float passed = speed > 0 && !isFrozen ? seconds * std::min(speed, kFastest) : 0;
    for (std::size_t i = 0; i < layers_.size(); ++i) {
        StepLayer(layers_[i], passed, events);
        TakeTransition(layers_[i], graph->layers[i]);
    }
    // After the loop over the layers, so that one trigger can move several of them in the same
    // step. A trigger that no transition used stays set.
    for (Parameter& parameter : parameters_) {
        if (std::exchange(parameter.isUsed, false)) parameter.value = 0;
    }
    leftPassed_ += passed;
    // Comes last because it ends in SetFields, after which this figure may be gone. A frozen
    // figure is still posed once if it has no pose.
    if (isSeen && !(isFrozen && hasPose_)) ShowPose();
}

void StateMachine::StepLayer(Layer& layer, float seconds, ClipEvents& events) {
    Answer(layer);
    StepState(layer.current, seconds, events);
    if (layer.next.state == nullptr) return;
    StepState(layer.next, seconds, events);
    layer.passed += seconds;
    if (layer.passed >= layer.seconds) layer.current = std::exchange(layer.next, {});
}

void StateMachine::Answer(Layer& layer) {
    const Request request = std::exchange(layer.request, {});
    if (request.state == nullptr) return;
    Playing state{request.state, std::max(request.normalizedTime, 0.0f)};
    // A negative time takes over the running state with its passes; when both places play it, the
    // next one counts. If neither does, it starts at 0.
    if (request.normalizedTime < 0) {
        for (const Playing& playing : {layer.current, layer.next}) {
            if (playing.state == request.state) state = playing;
        }
    }
    if (request.seconds >= 0) {
        Enter(layer, state, request.seconds);
    } else {
        // A Play switches the state at once. The jump is hidden by a fade from the pose that the
        // bones hold now, which must be read before the new one is written.
        LeavePose(playBlend);
        Enter(layer, state, 0);
    }
}

void StateMachine::StepState(Playing& playing, float seconds, ClipEvents& events) const {
    const Clip* clip = ClipOf(playing);
    const double length = clip != nullptr ? clip->length : 0;
    const double from = playing.passes;
    if (length > 0) {
        playing.passes += seconds * std::max(playing.state->speed, 0.0f) / length;
    } else {
        playing.passes = std::max(from, 1.0);  // it is over at once
    }
    // A step of 0 seconds leaves isFresh as it is, so Advance(0) does not use up the start of the
    // clip.
    if (seconds <= 0 || clip == nullptr) return;
    events.Collect(*this, *clip, from * length, playing.passes * length, playing.isFresh);
    playing.isFresh = false;
}

void StateMachine::TakeTransition(Layer& layer, const StateGraph::Layer& graph) {
    // During a transition the state being entered decides, so it can be left before it has fully
    // come in.
    const Playing from = layer.next.state != nullptr ? layer.next : layer.current;
    for (const auto* transitions : {&graph.fromAny, &from.state->exits}) {
        if (transitions == &graph.fromAny && from.state->ignoresFromAny) continue;
        for (const StateGraph::Transition& transition : *transitions) {
            if (!Holds(transition, from)) continue;
            for (const StateGraph::Condition& condition : transition.conditions) {
                if (graph_->Parameters()[condition.parameter].isTrigger) {
                    parameters_[condition.parameter].isUsed = true;
                }
            }
            const StateGraph::State* to = &graph.states[transition.target];
            // A transition from any state does not restart the state that already plays. Its
            // triggers are spent above all the same, or they would wait and pull the figure back
            // here once it is elsewhere.
            if (to == from.state && transitions == &graph.fromAny) continue;
            Enter(layer, {to}, transition.seconds);
            return;
        }
    }
}

bool StateMachine::Holds(const StateGraph::Transition& transition, const Playing& from) const {
    // Passes keep growing over loops, so an after of 2 waits for two rounds of a looping clip. A
    // transition without conditions needs nothing more.
    if (from.passes < transition.after) return false;
    return std::ranges::all_of(transition.conditions, [&](const StateGraph::Condition& condition) {
        using Test = StateGraph::Condition::Test;
        const double value = parameters_[condition.parameter].value;
        switch (condition.test) {
            case Test::IsOn:
                return value != 0;
            case Test::IsOff:
                return value == 0;
            case Test::Equals:
                return value == condition.value;
            case Test::Differs:
                return value != condition.value;
            case Test::IsLess:
                return value < condition.value;
            case Test::IsMore:
                return value > condition.value;
        }
        return false;
    });
}

void StateMachine::Enter(Layer& layer, const Playing& state, float seconds) {
    if (seconds <= 0) {
        layer.current = state;
        layer.next = {};
        return;
    }
    // A layer has room for two states. When a third comes, the half-blended pose is kept to fade
    // away, the state that was coming in becomes the current one, and the new transition starts
    // from there.
    if (layer.next.state != nullptr) {
        LeavePose(seconds);
        layer.current = layer.next;
    }
    layer.next = state;
    layer.passed = 0;
    layer.seconds = seconds;
}

// --- The pose ---

void StateMachine::BindFigure() {
    bones_.emplace(GetTransform(), graph_->Joints(), graph_->Name());
    Pose rest;
    bones_->Read(rest);
    rest_ = Share(rest);
    renderers_ = Owner().AllInChildren<Renderer>(true);
    const auto isSkin = [](const Handle<Renderer>& each) {
        return dynamic_cast<const SkinnedMeshRenderer*>(each.get()) != nullptr;
    };
    if (std::ranges::any_of(renderers_, isSkin)) bones_->Gather(GetTransform());
}

bool StateMachine::IsSeen() const {
    bool isVisible = true;  // what has nothing to be seen by, a camera's flight, always moves
    for (const Handle<Renderer>& each : renderers_) {
        const Renderer* renderer = each.get();
        if (renderer == nullptr) continue;
        if (renderer->IsVisible()) return true;
        isVisible = false;
    }
    return isVisible;
}

void StateMachine::LeavePose(float seconds) {
    // hasPose_ also tells that bones_ is bound. There is one fade for the whole figure, so a new
    // one replaces the last, whose share is already in the pose that the bones hold.
    if (!hasPose_ || seconds <= 0) return;
    bones_->Read(left_);
    leftPassed_ = 0;
    leftSeconds_ = seconds;
}

void StateMachine::ShowPose() {
    if (!bones_) BindFigure();
    // The scratch poses are shared by all figures and keep their memory between frames, so posing
    // must not be entered twice at once. SetFields, which may run foreign code, comes when they
    // are no longer needed.
    static auto& pose = *new Pose;
    pose = *rest_;
    for (const Layer& layer : layers_) PoseLayer(layer, pose);
    if (!hasPose_) leftSeconds_ = 0;  // what was left before has been out of sight since
    if (leftPassed_ < leftSeconds_) {
        static auto& faded = *new Pose;
        faded = left_;
        // A Play with a blend of 0.1 s, answered in a step of 0.02 s, has 0.02 passed here
        // already, so its first frame shows 20% of the new pose.
        Blend(faded, pose, leftPassed_ / leftSeconds_);
        pose.swap(faded);
    }
    bones_->Write(pose);
    hasPose_ = true;
    SetFields();
}

void StateMachine::PoseLayer(const Layer& layer, Pose& pose) const {
    // At full weight and without a transition the clip goes straight over the lower layers.
    // Otherwise copies are sampled and blended: 0.03 of 0.1 s gives 30% of the next state, and a
    // weight of 0.5 puts half of the result over the pose below.
    if (layer.next.state == nullptr && layer.weight >= 1) {
        Sample(layer.current, pose);
        return;
    }
    static auto& above = *new Pose;
    above = pose;
    Sample(layer.current, above);
    if (layer.next.state != nullptr) {
        static auto& next = *new Pose;
        next = pose;
        Sample(layer.next, next);
        // Enter sets a next state only with seconds above 0, so this never divides by zero.
        Blend(above, next, layer.passed / layer.seconds);
    }
    Blend(pose, above, std::clamp(layer.weight, 0.0f, 1.0f));
}

// 2.25 passes of a looping 4 s clip give 1 s; without the loop they give 9 s, past the end. The
// fraction is taken in double because passes keep growing.
float StateMachine::MomentOf(const Playing& playing, const Clip& clip) {
    const double pass = clip.loop ? playing.passes - std::floor(playing.passes) : playing.passes;
    return static_cast<float>(pass) * clip.length;
}

void StateMachine::Sample(const Playing& playing, Pose& pose) const {
    const Clip* clip = ClipOf(playing);
    if (clip != nullptr) clip->Sample(MomentOf(playing, *clip), BoundClipOf(playing)->places, pose);
}

void StateMachine::SetFields() const {
    // The list comes first: a setter may call listeners, who may change the layers and the graph.
    std::vector<std::pair<Handle<Clip>, float>> moments;
    // Fields are not blended by weight: both states of a transition set theirs, the next after the
    // current, and later layers after earlier ones, so the last one wins where they meet.
    for (const Layer& layer : layers_) {
        for (const Playing* playing : {&layer.current, &layer.next}) {
            const Clip* clip = playing->state != nullptr ? ClipOf(*playing) : nullptr;
            if (clip == nullptr || clip->fields.empty()) continue;
            moments.emplace_back(BoundClipOf(*playing)->clip, MomentOf(*playing, *clip));
        }
    }
    for (const auto& [clip, seconds] : moments) {
        if (clip) clip->SampleFields(seconds, GetTransform());
    }
}

}  // namespace engine
