/*
 * Turns the bytes of clips and state graphs into named assets. A clip takes two steps: ReadClip
 * parses and checks plain data, then MakeClip moves it into the asset. A graph is parsed in one go
 * and then gets its clips from the bundle.
 */
#include "engine/anim/AssetKinds.h"

#include <algorithm>
#include <exception>
#include <memory>

#include "engine/anim/StateGraph.h"
#include "engine/asset/Bundle.h"
#include "engine/base/ByteReader.h"
#include "engine/base/Class.h"
#include "engine/base/Json.h"

namespace engine {

namespace {

constexpr float kShortestLoop = 0.01f;

/// Values that lie in the file as they do in memory.
template <class T>
void ReadTrack(ByteReader& reader, const ClipData& clip, ClipData::Track<T>& track) {
    // Clip::Sample uses these numbers as indices without a check, so a bad one has to stop here.
    for (const std::uint16_t joint : track.joints) {
        if (joint >= clip.paths.size()) throw DataError("it moves a joint that it does not name");
    }
    const std::size_t count = track.joints.size() * static_cast<std::size_t>(clip.poses);
    const std::string_view bytes = reader.Take(count * sizeof(T));
    track.values.resize(count);
    std::copy_n(bytes.data(), bytes.size(), reinterpret_cast<char*>(track.values.data()));
}

ClipData ReadClip(const SharedBytes& bytes) {
    ByteReader reader(bytes.View());
    ClipData clip;
    // A 32-bit size comes first, then the JSON head, then the raw tracks. The head must be filled
    // before them, since its joints and poses give their sizes.
    const Value head = ParseJson(reader.Take(reader.Read<std::uint32_t>()));
    const auto* fields = head.If<std::shared_ptr<const ValueMap>>();
    if (fields == nullptr) throw DataError("it has no head");
    Class::Of<ClipData>().Fill(&clip, **fields);
    // The negated comparison also turns away a length that is NaN.
    if (clip.poses < 1 || !(clip.length >= (clip.loop ? kShortestLoop : 0))) {
        throw DataError("not an animation clip");
    }
    ReadTrack(reader, clip, clip.positions);
    ReadTrack(reader, clip, clip.rotations);
    ReadTrack(reader, clip, clip.scales);
    return clip;
}

Object* MakeClip(const std::string& name, ClipData&& data) {
    // A clip of a model is called "hero.run" there, and "run" by the figure.
    Clip& clip = Asset::Make<Clip>(name.substr(name.rfind('.') + 1));
    static_cast<ClipData&>(clip) = std::move(data);
    return &clip;
}

Object* MakeGraph(const std::string& name, const SharedBytes& bytes) {
    StateGraph& graph = StateGraph::Parse(bytes.View(), name);
    std::vector<Handle<Clip>> clips;
    for (const std::string& path : graph.clipPaths) {
        // What is not a clip becomes an empty handle, so each clip keeps the place of its path.
        clips.emplace_back(dynamic_cast<Clip*>(Bundle::Find(path)));
    }
    graph.SetClips(clips);
    return &graph;
}

}  // namespace

void RegisterAnimKinds() {
    Bundle::RegisterKind("clip", &ReadClip, &MakeClip);
    Bundle::RegisterKind("graph", &MakeGraph);
}

}  // namespace engine
