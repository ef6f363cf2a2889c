/*
 * Gives the animation types the names by which templates and scripts reach them. ReadClip fills a
 * clip from its JSON head by the same names, so a changed name here also changes the file format.
 * The data structs have fields that can be written, while the finished assets offer the same names
 * as properties for reading only. DescribeAnim is the way in and describes the data before the
 * components.
 */
#include "engine/anim/Bindings.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/anim/StateMachine.h"
#include "engine/lua/Describe.h"

namespace engine {

namespace {

// A plain function with a fixed list of parameters, to which the defaults for layer and
// normalizedTime are attached below.
bool PlayState(StateMachine& machine, std::string_view state, int layer, float normalizedTime) {
    return machine.Play(state, layer, normalizedTime);
}

/// A field that scripts only read.
template <class T, auto Member>
const auto& Read(const T& self) {
    // The member is a template argument, so each field gets a function of its own that Property
    // can take. Returning a reference spares a copy of the long lists here.
    return self.*Member;
}

/// What fills clips and state graphs from their texts.
void DescribeData() {
    Describe<Curve::Key>("CurveKey")
        .Field<&Curve::Key::time>("time")
        .Field<&Curve::Key::value>("value")
        .Field<&Curve::Key::inTangent>("inTangent")
        .Field<&Curve::Key::outTangent>("outTangent");
    // A new list of keys goes through SetKeys and not straight into the curve, so the curve takes
    // part in each change.
    Describe<Curve>("Curve").Field<&Curve::Keys, &Curve::SetKeys>("keys").Method<&Curve::At>("At");

    // When the argument stays null, ClipEvents::Fire calls the method with no argument at all,
    // otherwise with exactly one.
    Describe<Clip::Event>("ClipEvent")
        .Field<&Clip::Event::time>("time")
        .Field<&Clip::Event::method>("method")
        .Field<&Clip::Event::argument>("argument");
    // Two names differ from the members: "class", which C++ keeps for itself, stands for
    // className, and "field" for name. Clip::SampleFields treats the class "Material" apart from
    // real components.
    Describe<Clip::Field>("ClipField")
        .Field<&Clip::Field::path>("path")
        .Field<&Clip::Field::className>("class")
        .Field<&Clip::Field::name>("field")
        .Field<&Clip::Field::curve>("curve");
    // Only the joints are described, here and for the rotations. The values are not in the JSON
    // head: ReadTrack takes them from the raw bytes behind it.
    Describe<Clip::Track<Vector3>>("ClipVectors").Field<&Clip::Track<Vector3>::joints>("joints");
    Describe<Clip::Track<Clip::SmallRotation>>("ClipRotations")
        .Field<&Clip::Track<Clip::SmallRotation>::joints>("joints");
    // These can be written because ReadClip fills them. It checks poses and length only
    // afterwards, and ReadTrack the joints, so a ClipData filled in another way has not passed
    // those checks.
    Describe<ClipData>("ClipData")
        .Field<&ClipData::length>("length")
        .Field<&ClipData::loop>("loop")
        .Field<&ClipData::poses>("poses")
        .Field<&ClipData::paths>("paths")
        .Field<&ClipData::positions>("positions")
        .Field<&ClipData::rotations>("rotations")
        .Field<&ClipData::scales>("scales")
        .Field<&ClipData::fields>("fields")
        .Field<&ClipData::events>("events");
    // Reading only, because Clip::Sample goes through the values by poses and joints without
    // checking a range. A script that raised poses from 10 to 20 would send it past the end of the
    // values.
    Describe<Clip>("Clip")
        .Extends<Asset>()
        .Property<&Read<Clip, &Clip::length>>("length")
        .Property<&Read<Clip, &Clip::loop>>("loop")
        .Property<&Read<Clip, &Clip::poses>>("poses")
        .Property<&Read<Clip, &Clip::paths>>("paths")
        .Property<&Read<Clip, &Clip::positions>>("positions")
        .Property<&Read<Clip, &Clip::rotations>>("rotations")
        .Property<&Read<Clip, &Clip::scales>>("scales")
        .Property<&Read<Clip, &Clip::fields>>("fields")
        .Property<&Read<Clip, &Clip::events>>("events");

    Describe<StateGraph::Transition>("GraphTransition")
        .Field<&StateGraph::Transition::to>("to")
        .Field<&StateGraph::Transition::when>("when")
        .Field<&StateGraph::Transition::after>("after")
        .Field<&StateGraph::Transition::seconds>("seconds");
    Describe<StateGraph::State>("GraphState")
        .Field<&StateGraph::State::name>("name")
        .Field<&StateGraph::State::clip>("clip")
        .Field<&StateGraph::State::tag>("tag")
        .Field<&StateGraph::State::ignoresFromAny>("ignoresFromAny")
        .Field<&StateGraph::State::speed>("speed")
        .Field<&StateGraph::State::exits>("exits");
    Describe<StateGraph::Layer>("GraphLayer")
        .Field<&StateGraph::Layer::name>("name")
        .Field<&StateGraph::Layer::weight>("weight")
        .Field<&StateGraph::Layer::fromAny>("fromAny")
        .Field<&StateGraph::Layer::states>("states");
    // The member clipPaths is called "clips" in the text: a graph names its clips by path, and
    // MakeGraph looks them up in the bundle.
    Describe<StateGraphData>("StateGraphData")
        .Field<&StateGraphData::bools>("bools")
        .Field<&StateGraphData::ints>("ints")
        .Field<&StateGraphData::floats>("floats")
        .Field<&StateGraphData::triggers>("triggers")
        .Field<&StateGraphData::layers>("layers")
        .Field<&StateGraphData::clipPaths>("clips");
    // The lists stay read-only here too. MakeGraph hands over one clip for each entry of
    // clipPaths, in the same order, so a changed list would no longer match the clips.
    Describe<StateGraph>("StateGraph")
        .Extends<Asset>()
        .Property<&Read<StateGraph, &StateGraph::bools>>("bools")
        .Property<&Read<StateGraph, &StateGraph::ints>>("ints")
        .Property<&Read<StateGraph, &StateGraph::floats>>("floats")
        .Property<&Read<StateGraph, &StateGraph::triggers>>("triggers")
        .Property<&Read<StateGraph, &StateGraph::layers>>("layers")
        .Property<&Read<StateGraph, &StateGraph::clipPaths>>("clips");
}

}  // namespace

void DescribeAnim() {
    // ReadClip fills ClipData by the names given in there, so this has to run before the first
    // clip is read.
    DescribeData();
    Describe<StateRecord>("StateRecord")
        .Property<&StateRecord::nameHash>("nameHash")
        .Property<&StateRecord::normalizedTime>("normalizedTime")
        .Property<&StateRecord::length>("length")
        .Method<&StateRecord::IsNamed>("IsNamed");
    using Culling = StateMachine::Culling;
    Describe<Culling>("Culling")
        .Enumerator("Nothing", Culling::Nothing)
        .Enumerator("Pose", Culling::Pose)
        .Enumerator("Everything", Culling::Everything);
    // Assigning "graph" runs SetGraph, while speed, isFrozen, culling and playBlend are written
    // directly. Values after a name are defaults for the last parameters: Play("Run") becomes
    // Play("Run", -1, 0), and Current() asks for layer 0.
    Describe<StateMachine>("StateMachine")
        .Field<&StateMachine::Graph, &StateMachine::SetGraph>("graph")
        .Field<&StateMachine::speed>("speed")
        .Field<&StateMachine::isFrozen>("isFrozen")
        .Field<&StateMachine::culling>("culling")
        .Field<&StateMachine::playBlend>("playBlend")
        .Static<&StateMachine::Hash>("Hash")
        .Method<&PlayState>("Play", -1, 0.0f)
        .Method<&StateMachine::CrossFade>("CrossFade", -1)
        .Method<&StateMachine::Advance>("Advance")
        .Method<&StateMachine::GetBool>("GetBool")
        .Method<&StateMachine::GetInt>("GetInt")
        .Method<&StateMachine::GetFloat>("GetFloat")
        .Method<&StateMachine::SetBool>("SetBool")
        .Method<&StateMachine::SetInt>("SetInt")
        .Method<&StateMachine::SetFloat>("SetFloat")
        .Method<&StateMachine::SetTrigger>("SetTrigger")
        .Method<&StateMachine::ResetTrigger>("ResetTrigger")
        .Method<&StateMachine::Current>("Current", 0)
        .Method<&StateMachine::Next>("Next", 0)
        .Method<&StateMachine::IsInTransition>("IsInTransition", 0)
        .Method<&StateMachine::HasClip>("HasClip");

    // The time that a state has reached is left out: scripts set it back through Play and Rewind.
    // A speed below 0 counts as 0 in ClipPlayer::Step.
    Describe<ClipPlayer::State>("ClipPlayerState")
        .Field<&ClipPlayer::State::name>("name")
        .Field<&ClipPlayer::State::clip>("clip")
        .Field<&ClipPlayer::State::speed>("speed");
    // Play() passes an empty name, which stands for defaultClip. Scripts may replace the states
    // while one plays, which is why the player checks its current index against their number
    // before each use.
    Describe<ClipPlayer>("ClipPlayer")
        .Field<&ClipPlayer::states>("states")
        .Field<&ClipPlayer::defaultClip>("defaultClip")
        .Field<&ClipPlayer::playAutomatically>("playAutomatically")
        .Method<&ClipPlayer::Add>("Add")
        .Method<&ClipPlayer::Has>("Has")
        .Method<&ClipPlayer::Play>("Play", "")
        .Method<&ClipPlayer::Stop>("Stop")
        .Method<&ClipPlayer::Rewind>("Rewind")
        .Property<&ClipPlayer::IsPlaying>("isPlaying");
}

}  // namespace engine
