#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/anim/Animated.h"
#include "engine/anim/Bones.h"
#include "engine/anim/StateGraph.h"

namespace engine {

class Renderer;

/// One playing state as it stands now. Without a state all is zero.
struct StateRecord {
    int nameHash = 0;
    int pathHash = 0;  // of "Layer.Name"
    int tagHash = 0;
    float normalizedTime = 0;  // 1 is one pass; it keeps growing
    float length = 0;          // seconds of one pass at the state's own speed
    float speed = 0;           // the state's own
    float speedFactor = 0;     // the machine's
    bool loop = false;

    /// By the bare name, or with its layer before it.
    bool IsNamed(std::string_view name) const;
};

/// Animates a figure: plays the states of a graph with the transitions between them, blends their
/// clips and fires the clips' events. Updated once per frame, after the routines.
class StateMachine final : public Animated {
public:
    /// What rests in the frames after one in which no camera saw the figure.
    enum class Culling { Nothing = 0, Pose = 1, Everything = 2 };

    /// One stable number for parameters, states and clips.
    static int Hash(std::string_view text);

    StateGraph* Graph() const { return graph_.get(); }
    /// All starts anew.
    void SetGraph(StateGraph* graph);
    /// The same with the graph that it has. The figure keeps the rest pose that it came with.
    void Restart();

    float speed = 1;  // 0 holds the figure
    /// Holds it too, whatever the speed and whatever is played. It goes on from the held pose.
    bool isFrozen = false;
    Culling culling = Culling::Pose;
    /// Seconds in which the pose follows a `Play`. It follows at once when the figure has not been
    /// seen in another one.
    float playBlend = 0.1f;

    /// Goes over to a state with the next step; a layer of -1 is the first that has it. A time
    /// below 0 goes on where the state stands when it plays already. False when there is no such
    /// state.
    bool Play(std::string_view state, int layer = -1, float normalizedTime = 0);
    bool Play(int stateHash, int layer = -1, float normalizedTime = 0);
    /// The same as a transition that takes so many seconds.
    bool CrossFade(std::string_view state, float seconds, int layer = -1);
    /// Takes a step now. With 0 seconds, plays, parameters and triggers show in the records of this
    /// frame.
    void Advance(float seconds);

    // Parameters by hash. One that does not exist reads as 0, and writing it does nothing.
    bool GetBool(int parameter) const { return Get(parameter) != 0; }
    int GetInt(int parameter) const;
    float GetFloat(int parameter) const { return static_cast<float>(Get(parameter)); }
    void SetBool(int parameter, bool value) { Set(parameter, value); }
    void SetInt(int parameter, int value) { Set(parameter, value); }
    void SetFloat(int parameter, float value) { Set(parameter, value); }
    void SetTrigger(int parameter) { Set(parameter, 1); }
    void ResetTrigger(int parameter) { Set(parameter, 0); }

    StateRecord Current(int layer = 0) const;
    /// All zero without a transition.
    StateRecord Next(int layer = 0) const;
    bool IsInTransition(int layer = 0) const;
    void SetLayerWeight(int layer, float weight);

    /// The clips of the graph, each once.
    std::vector<Handle<Clip>> Clips() const;
    bool HasClip(std::string_view name) const;

    void OnEnabled() override;

protected:
    void Step(float seconds, ClipEvents& events) override;
    void ShowNow() override { Advance(0); }

private:
    struct Playing {
        const StateGraph::State* state = nullptr;
        double passes = 0;
        bool isFresh = true;  // no time has passed yet
    };
    struct Parameter {
        double value = 0;
        bool isUsed = false;  // a trigger that goes back at the end of the step
    };
    struct Request {
        const StateGraph::State* state = nullptr;
        float normalizedTime = 0;
        float seconds = -1;  // of the transition; below 0 there is none
    };
    struct Layer {
        float weight = 1;
        Request request;
        Playing current;
        Playing next;  // during a transition
        float passed = 0;
        float seconds = 0;  // that the transition takes
    };

    /// Its place in the list, which ends where there is none.
    std::size_t Find(int parameter) const;
    double Get(int parameter) const;
    void Set(int parameter, double value);
    /// Null for a layer that does not exist, and once the graph is gone.
    const Layer* FindLayer(int layer) const;
    bool Ask(int stateHash, int layer, float normalizedTime, float seconds);
    const StateGraph::BoundClip* BoundClipOf(const Playing& playing) const;
    const Clip* ClipOf(const Playing& playing) const;
    /// Seconds from the clip's start.
    static float MomentOf(const Playing& playing, const Clip& clip);
    StateRecord RecordOf(const Playing& playing) const;

    void Move(float seconds, ClipEvents& events, bool isSeen);
    void StepLayer(Layer& layer, float seconds, ClipEvents& events);
    void StepState(Playing& playing, float seconds, ClipEvents& events) const;
    void Answer(Layer& layer);
    void TakeTransition(Layer& layer, const StateGraph::Layer& graph);
    bool Holds(const StateGraph::Transition& transition, const Playing& from) const;
    void Enter(Layer& layer, const Playing& state, float seconds);
    void BindFigure();
    bool IsSeen() const;
    void LeavePose(float seconds);
    void ShowPose();
    void PoseLayer(const Layer& layer, Pose& pose) const;
    void Sample(const Playing& playing, Pose& pose) const;
    /// May run anybody's code, which may change or destroy this figure.
    void SetFields() const;

    Handle<StateGraph> graph_;  // the states below are parts of it
    std::vector<Layer> layers_;
    std::vector<Parameter> parameters_;

    std::optional<Bones> bones_;               // once it was first posed
    std::vector<Handle<Renderer>> renderers_;  // of the figure
    std::shared_ptr<const Pose> rest_;         // one for all figures that rest alike
    // The pose that a `Play` or a transition has cut short. It fades away.
    Pose left_;
    float leftPassed_ = 0;
    float leftSeconds_ = 0;
    bool hasPose_ = false;
};

}  // namespace engine
