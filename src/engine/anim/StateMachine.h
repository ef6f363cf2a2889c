#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/Clip.h"
#include "engine/scene/Component.h"

namespace engine {

/// Layers of states with the clips that they play, and the transitions between them: the data that
/// several figures share. Its text form is described in docs/formats.md.
class StateGraph;

/// One playing state as it stands now. Without a state all is zero.
struct StateRecord {
    int nameHash = 0;
    int pathHash = 0;  // of "Layer.Name"
    int tagHash = 0;
    float normalizedTime = 0;  // 1 is one pass; it keeps growing
    float length = 0;          // seconds at the present speed
    float speed = 0;
    float speedFactor = 1;
    bool loop = false;

    /// By the bare name, or with its layer before it.
    bool IsNamed(std::string_view name) const;
};

/// Moves a figure: plays states, tests transitions, blends and fires the clips' events. It advances
/// once per frame, after the routines.
class StateMachine final : public Component {
public:
    /// One stable number for parameters, states and clips.
    static int Hash(std::string_view text);

    Handle<StateGraph> graph;
    float speed = 1;  // 0 holds the figure

    /// Starts a state at once; a layer of -1 takes the first that has it. A time below 0 goes on
    /// where it stands when the state plays already. False when there is no such state.
    bool Play(std::string_view state, int layer = -1, float normalizedTime = 0);
    bool Play(int stateHash, int layer = -1, float normalizedTime = 0);
    /// Blends over; `seconds` long.
    bool CrossFade(std::string_view state, float seconds, int layer = -1);
    /// Goes on by so many seconds now; with 0, plays, parameters and triggers show in the records
    /// and the pose of this frame.
    void Advance(float seconds);

    // Parameters by name or hash. One that does not exist reads as 0, and writing it does nothing.
    bool GetBool(int parameter) const;
    int GetInt(int parameter) const;
    float GetFloat(int parameter) const;
    void SetBool(int parameter, bool value);
    void SetInt(int parameter, int value);
    void SetFloat(int parameter, float value);
    void SetTrigger(int parameter);
    void ResetTrigger(int parameter);
    bool HasParameter(int parameter) const;

    StateRecord Current(int layer = 0) const;
    /// All zero without a transition.
    StateRecord Next(int layer = 0) const;
    bool IsInTransition(int layer = 0) const;
    float LayerWeight(int layer) const;
    void SetLayerWeight(int layer, float weight);

    /// The clips of the graph, each once.
    std::vector<Handle<Clip>> Clips() const;
    bool HasClip(std::string_view name) const;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    /// Advances all active ones. The frame calls it.
    static void RunFrame();

private:
    struct Playing;
    std::shared_ptr<Playing> playing_;
};

/// Plays single clips by name, one at a time.
class ClipPlayer final : public Component {
public:
    struct State {
        std::string name;
        Handle<Clip> clip;
        float time = 0;
        float speed = 1;
    };

    Handle<Clip> defaultClip;
    bool playAutomatically = true;

    void Add(Clip* clip, std::string name);
    bool Has(std::string_view name) const;
    /// In the order of adding; the time and speed of each may be written.
    std::vector<State>& States() { return states_; }
    State* Find(std::string_view name);

    /// Without a name, the default clip.
    bool Play(std::string_view name = {});
    void Stop();
    void Rewind();
    bool IsPlaying() const;

    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;

    static void RunFrame();

private:
    std::vector<State> states_;
    int current_ = -1;
};

}  // namespace engine
