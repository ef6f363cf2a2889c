#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/Bones.h"
#include "engine/anim/Clip.h"

namespace engine {

/// A state graph as its file has it. Figures keep pointers to the states, so scripts only read it.
struct StateGraphData {
    struct Condition {
        enum class Test { IsOn, IsOff, Equals, Differs, IsLess, IsMore };

        std::size_t parameter = 0;
        Test test = Test::IsOn;
        double value = 0;
    };
    /// The first four fields are those of the file, the others are derived from them.
    struct Transition {
        std::string to;
        std::vector<std::string> when;
        float after = 0;  // times that the state must have been played through
        float seconds = 0.1f;

        std::size_t target = 0;
        std::vector<Condition> conditions;
    };
    struct State {
        std::string name;
        std::optional<std::string> clip;  // without it the one that is called like the state
        std::string tag;
        float speed = 1;
        std::vector<Transition> exits;
        bool ignoresFromAny = false;

        int nameHash = 0;
        int pathHash = 0;
        int tagHash = 0;
        int clipIndex = -1;  // -1 without a clip
    };
    struct Layer {
        std::string name;
        float weight = 1;
        std::vector<Transition> fromAny;
        std::vector<State> states;  // the first one is where it starts
    };

    std::vector<std::string> bools, ints, floats, triggers;
    std::vector<Layer> layers;
    std::vector<std::string> clipPaths;  // of the assets
};

/// The animation states of all figures of a kind: layers of states, the clips that they play and
/// the transitions between them. docs/formats.md describes the file.
class StateGraph final : public Asset, public StateGraphData {
public:
    struct Parameter {
        int hash = 0;
        bool isTrigger = false;
    };
    /// A clip, and for each of its paths the place among the joints.
    struct BoundClip {
        Handle<Clip> clip;
        std::vector<std::uint16_t> places;
    };

    /// Throws `DataError` or `BadValue` when the text makes no sense.
    static StateGraph& Parse(std::string_view json, std::string name);

    /// Sets the clips that the states play. A missing clip is logged once.
    void SetClips(const std::vector<Handle<Clip>>& clips);

    const std::vector<Parameter>& Parameters() const { return parameters_; }
    const std::vector<BoundClip>& Clips() const { return clips_; }
    /// All joints that any of the clips moves.
    const std::vector<Bones::Joint>& Joints() const { return joints_; }

private:
    void Link();
    void LinkTransition(Transition& transition, const Layer& layer) const;
    Condition ReadCondition(std::string_view text) const;

    std::vector<Parameter> parameters_;
    std::vector<BoundClip> clips_;
    std::vector<Bones::Joint> joints_;
};

}  // namespace engine
