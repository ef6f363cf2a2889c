/*
 * Splits a glTF model into the entries of one bundle: a template with the tree of nodes, and the
 * meshes, materials, pictures, clips and graph that it leads to. ModelPacker walks the scene once
 * to give the nodes their paths and once more to pack them, adding meshes and materials as it
 * meets them. The animations follow, and skins and clips name their joints by the paths of the
 * first walk. Entries refer to each other by bundle and name, so a name that comes up twice stops
 * the packing.
 */
#include <algorithm>
#include <cmath>
#include <cstddef>
#include <glm/vec4.hpp>
#include <limits>
#include <memory>
#include <nlohmann/json.hpp>
#include <set>
#include <utility>

#include "pack/Contents.h"
#include "pack/Kinds.h"
#include "pack/SourceFile.h"
#include "pack/model/ClipBytes.h"
#include "pack/model/GltfFile.h"
#include "pack/model/GraphFile.h"
#include "pack/model/KeyTrack.h"
#include "pack/model/MeshBytes.h"

namespace game::pack {

namespace {

using nlohmann::json;
using Part = JointTrack::Part;

/// How far a joint may be from its rest and still count as resting.
constexpr float kAtRest = 1e-4f;

/// A joint's part over time; `node` and `part` say which.
struct Channel {
    int node;
    Part part;
    // Shared, so that the function that samples a clip holds these keys without copying them.
    std::shared_ptr<const KeyTrack> track;
};

// Good for one model and one call: Pack() moves the entries out, and the source is held by
// reference, so it must outlive the packer.
class ModelPacker {
public:
    explicit ModelPacker(const Source& source) : source_(source), file_(source.file) {}

    Entries Pack() {
        // Must come first, since PackRenderer and PackClip look joints up in paths_.
        FindPaths();
        json model = {{"children", json::array()}};
        for (const int node : Scene().nodes) model["children"].push_back(PackNode(node));
        // This assigns the components of the root, so those from the extras can only be appended
        // afterwards.
        PackAnimations(model);
        AddRootComponents(model);
        BundleEntry& root = Add(source_.name, "template", model.dump());
        AddAssets(model, root.references);
        // A member is not moved on return by itself; without std::move all entries would be
        // copied.
        return std::move(entries_);
    }

private:
    BundleEntry& Add(const std::string& name, const char* kind, std::string bytes) {
        // All kinds share one set of names, so a mesh and a clip both called "Run" clash as well.
        const auto [entry, isNew] = entries_.emplace(name, BundleEntry{kind, std::move(bytes)});
        if (!isNew) file_.Fail("has two parts with the name", name);
        return entry->second;
    }
    std::string EntryName(const std::string& part) const { return source_.name + "." + part; }
    // In the bundle "units/knight", the part "Body" of the source "knight" becomes
    // "units/knight/knight.Body".
    json Reference(const std::string& part) const {
        return {{"$asset", source_.bundle + "/" + EntryName(part)}};
    }

    /// The scene's `extras` may list further components for the root, as JSON text.
    void AddRootComponents(json& model) const {
        if (!Scene().extras.Has("components")) return;
        for (json& component : json::parse(Scene().extras.Get("components").Get<std::string>())) {
            for (json& field : component) {
                // The extras name a part by its own name alone, so {"$part": "Body"} is replaced
                // by the full reference here. Fields that are not objects contain no "$part" and
                // stay as they are.
                if (field.contains("$part")) field = Reference(field["$part"]);
            }
            model["components"].push_back(std::move(component));
        }
    }

    const tinygltf::Scene& Scene() const {
        // tinygltf gives -1 when the file names no default scene; the first one is taken then.
        return file_.At(file_.Content().scenes, std::max(file_.Content().defaultScene, 0), "scene");
    }
    const tinygltf::Node& Node(int node) const {
        return file_.At(file_.Content().nodes, node, "node");
    }

    // --- Nodes ---

    /// Paths are how references and clips find the nodes.
    void FindPaths() {
        // One place for each node of the file, so that a node's index finds its path. Nodes
        // outside the scene keep an empty one.
        paths_.resize(file_.Content().nodes.size());
        isFound_.resize(paths_.size());
        FindPaths(Scene().nodes, "");
    }
    void FindPaths(const std::vector<int>& nodes, const std::string& above) {
        // Names need to differ only among siblings: "Arm/Hand" and "Leg/Hand" can stand in one
        // model.
        std::set<std::string> names;
        for (const int node : nodes) {
            const std::string& name = Node(node).name;
            // A node met again either has two parents or lies below itself. As it is marked before
            // its children are visited, a loop of nodes ends here instead of recursing forever.
            if (isFound_[node]) file_.Fail("has a node in two places:", name);
            if (!IsPlaced(Node(node))) file_.Fail("has no numbers for", name);
            if (name.empty()) file_.Fail("has a node without a name");
            if (!names.insert(name).second) file_.Fail("has two nodes side by side called", name);
            isFound_[node] = true;
            paths_[node] = above + name;
            FindPaths(Node(node).children, paths_[node] + "/");
        }
    }

    // An empty list means that the file leaves the part out. Otherwise the count must be exact,
    // because the functions below index without checks, and each number must fit a float: 1e39
    // fails, and so does NaN, since it compares false.
    static bool IsPlaced(const tinygltf::Node& node) {
        const auto has = [](const std::vector<double>& numbers, std::size_t count) {
            const auto fits = [](double number) {
                return std::abs(number) <= std::numeric_limits<float>::max();
            };
            return numbers.empty() ||
                   (numbers.size() == count && std::ranges::all_of(numbers, fits));
        };
        return has(node.translation, 3) && has(node.rotation, 4) && has(node.scale, 3);
    }
    static glm::vec3 Position(const tinygltf::Node& node) {
        const std::vector<double>& t = node.translation;
        return t.empty() ? glm::vec3(0) : Mirrored(glm::vec3(t[0], t[1], t[2]));
    }
    // Mirroring along x keeps the x of a turn and flips y and z, so (0.1, 0.2, 0.3, 0.9) becomes
    // (0.1, -0.2, -0.3, 0.9). ReadKeys must do the same to its keys, or resting joints would seem
    // to move.
    static glm::vec4 Rotation(const tinygltf::Node& node) {
        const std::vector<double>& r = node.rotation;
        return r.empty() ? glm::vec4(0, 0, 0, 1) : glm::vec4(r[0], -r[1], -r[2], r[3]);
    }
    // A scale has no direction along its axis, so mirroring leaves it alone.
    static glm::vec3 Scale(const tinygltf::Node& node) {
        const std::vector<double>& s = node.scale;
        return s.empty() ? glm::vec3(1) : glm::vec3(s[0], s[1], s[2]);
    }

    json PackNode(int index) {
        const tinygltf::Node& node = Node(index);
        // Only separate position, rotation and scale are read below; a matrix would be lost
        // without a word.
        if (!node.matrix.empty()) file_.Fail("places by a matrix the node", node.name);
        const glm::vec3 position = Position(node);
        const glm::vec4 rotation = Rotation(node);
        const glm::vec3 scale = Scale(node);
        json packed = {{"name", node.name}};
        if (!node.translation.empty()) packed["position"] = {position.x, position.y, position.z};
        if (!node.rotation.empty()) {
            packed["rotation"] = {rotation.x, rotation.y, rotation.z, rotation.w};
        }
        if (!node.scale.empty()) packed["scale"] = {scale.x, scale.y, scale.z};
        // The renderer assigns the list and the light is appended to it, so the order matters. For
        // a node without a mesh, push_back makes the list from nothing.
        if (node.mesh >= 0) packed["components"] = PackRenderer(node);
        if (const auto light = node.extensions.find("KHR_lights_punctual");
            light != node.extensions.end()) {
            packed["components"].push_back(PackLight(light->second.Get("light").GetNumberAsInt()));
        }
        for (const int child : node.children) packed["children"].push_back(PackNode(child));
        return packed;
    }

    json PackRenderer(const tinygltf::Node& node) {
        const tinygltf::Mesh& mesh = file_.At(file_.Content().meshes, node.mesh, "mesh");
        // Nodes may share a mesh; but the skin is a part of ours.
        const auto [skin, isNew] = skins_.emplace(node.mesh, node.skin);
        // Only the first node with a mesh packs it. A later node with the same skin just refers to
        // the entry, while mesh 2 with skin 0 and then with skin 1 stops at the check below.
        if (isNew) Add(EntryName(mesh.name), "mesh", MeshBytes(file_, mesh, node.skin));
        if (skin->second != node.skin) file_.Fail("has two skins for the mesh", mesh.name);

        json materials = json::array();
        // One material for each primitive, in their order; primitives may name the same one.
        for (const tinygltf::Primitive& part : mesh.primitives) {
            materials.push_back(PackMaterial(part.material));
        }
        if (node.skin < 0) {
            return {{{"class", "MeshFilter"}, {"mesh", Reference(mesh.name)}},
                    {{"class", "MeshRenderer"}, {"materials", materials}}};
        }
        const tinygltf::Skin& skinned = file_.At(file_.Content().skins, node.skin, "skin");
        // The first joint serves as the root bone, so there has to be one.
        if (skinned.joints.empty()) file_.Fail("has a skin without joints");
        json bones = json::array();
        for (const int joint : skinned.joints) {
            // Node() looks the index up through At() before it is used on paths_, which has no
            // check of its own.
            Node(joint);
            // The order of the joints must stay, since the vertices of a glTF mesh name them by
            // their place in this list.
            bones.push_back({{"$object", paths_[joint]}, {"$component", "Transform"}});
        }
        return {{{"class", "SkinnedMeshRenderer"},
                 {"mesh", Reference(mesh.name)},
                 {"materials", materials},
                 {"rootBone", bones.at(0)},
                 {"bones", bones}}};
    }

    /// Its numbers are taken as they stand, not as physical units.
    json PackLight(int index) const {
        const tinygltf::Light& light = file_.At(file_.Content().lights, index, "light");
        if (light.type != "point") file_.Fail("has a light that is not a point light:", light.name);
        json packed = {{"class", "Light"}, {"kind", "Point"}, {"intensity", light.intensity}};
        if (light.color.size() == 3)
            packed["color"] = {light.color[0], light.color[1], light.color[2], 1};
        // In tinygltf a range of 0 stands for none given, so the field is left out.
        if (light.range > 0) packed["range"] = light.range;
        return packed;
    }

    // --- Materials ---

    json PackMaterial(int index) {
        static const tinygltf::Material kPlain = [] {
            tinygltf::Material plain;
            plain.name = "Plain";
            return plain;
        }();
        const tinygltf::Material& material =
            index < 0 ? kPlain : file_.At(file_.Content().materials, index, "material");
        // A material met before has its entry already and needs only the reference.
        if (!materials_.insert(index).second) return Reference(material.name);

        json packed = {{"shader", "Standard"}};
        // Later choices win: an unlit material with BLEND becomes "Transparent", and a shader
        // named in the extras beats them all.
        if (material.extensions.contains("KHR_materials_unlit")) packed["shader"] = "Unlit";
        if (material.alphaMode == "BLEND") packed["shader"] = "Transparent";
        if (material.alphaMode == "MASK") {
            packed["shader"] = "CutOut";
            packed["values"]["_Cutoff"] = material.alphaCutoff;
        }
        if (material.extras.Has("shader"))
            packed["shader"] = material.extras.Get("shader").Get<std::string>();
        if (material.extras.Has("values")) {
            // Values from the extras replace those set so far: with an alphaCutoff of 0.5 and
            // "_Cutoff": 0.3 in the extras, 0.3 is packed.
            packed["values"].update(json::parse(material.extras.Get("values").Get<std::string>()));
        }
        const tinygltf::PbrMetallicRoughness& surface = material.pbrMetallicRoughness;
        // Set after the extras, so the base colour replaces a "_Color" given there.
        packed["values"]["_Color"] = surface.baseColorFactor;
        if (surface.baseColorTexture.index >= 0) {
            packed["textures"]["_MainTex"] = PackImage(surface.baseColorTexture.index);
        }
        Add(EntryName(material.name), "material", packed.dump());
        return Reference(material.name);
    }

    std::string PackImage(int index) {
        const int source = file_.At(file_.Content().textures, index, "texture").source;
        const tinygltf::Image& image = file_.At(file_.Content().images, source, "image");
        if (image.image.empty()) file_.Fail("does not hold its image", image.uri);
        // Kept by image and not by texture, because several textures can show one image.
        if (images_.insert(source).second) {
            std::string bytes(image.image.begin(), image.image.end());
            // The bytes are checked as a PNG or JPEG file, so they must be the encoded image and
            // not its pixels.
            RequirePicture(source_.file, bytes);
            Add(EntryName(image.name), "texture", std::move(bytes));
        }
        // A plain path, without the "$asset" object that Reference makes: textures are listed as
        // strings.
        return source_.bundle + "/" + EntryName(image.name);
    }

    // --- Animations ---

    void PackAnimations(json& model) {
        std::set<std::string> names;
        for (const tinygltf::Animation& animation : file_.Content().animations) {
            names.insert(animation.name);
        }
        json graph = ReadGraph(source_.file, names);
        // Copied before "clips" in the graph is replaced by the list of paths below.
        const json details = graph.value("clips", json::object());
        if (names.empty()) return;

        // All animations are read before the first is packed, because PackClip leaves out what is
        // not in moved_, and that set is complete only after the last one. If only "Run" moves the
        // hip, "Idle" still gets a track for it.
        std::vector<std::vector<Channel>> clips;
        for (const tinygltf::Animation& animation : file_.Content().animations) {
            clips.push_back(ReadChannels(animation));
        }
        json paths = json::array();
        json states = json::array();
        for (std::size_t i = 0; i < clips.size(); ++i) {
            const std::string& name = file_.Content().animations[i].name;
            PackClip(name, clips[i], details.value(name, json::object()));
            paths.push_back(Reference(name)["$asset"]);
            states.push_back({{"name", name}, {"clip", Reference(name)}});
        }
        // With layers, the graph becomes an entry that a state machine plays. Without them, a
        // plain player gets the clips and starts with the first.
        if (graph.contains("layers")) {
            graph["clips"] = std::move(paths);
            Add(EntryName("graph"), "graph", graph.dump());
            model["components"] = {{{"class", "StateMachine"}, {"graph", Reference("graph")}}};
        } else {
            model["components"] = {
                {{"class", "ClipPlayer"}, {"states", states}, {"defaultClip", states[0]["clip"]}}};
        }
    }

    std::vector<Channel> ReadChannels(const tinygltf::Animation& animation) {
        std::vector<Channel> channels;
        for (const tinygltf::AnimationChannel& channel : animation.channels) {
            const tinygltf::Node& node = Node(channel.target_node);
            const auto& sampler = file_.At(animation.samplers, channel.sampler, "sampler");
            Part part = Part::Position;
            // The w of 0 matches what ReadKeys leaves in keys of three numbers, so that the
            // distance below compares only x, y and z.
            glm::vec4 rest(Position(node), 0);
            if (channel.target_path == "rotation") {
                part = Part::Rotation;
                rest = Rotation(node);
            } else if (channel.target_path == "scale") {
                part = Part::Scale;
                rest = glm::vec4(Scale(node), 0);
            } else if (channel.target_path != "translation") {
                // The remaining target in glTF is "weights", which changes the shape of a mesh.
                file_.Fail("moves more than joints in", animation.name);
            }
            const auto track = std::make_shared<const KeyTrack>(ReadKeys(sampler, part));
            const auto isAtRest = [&](const KeyTrack::Key& key) {
                return glm::distance(key.value, rest) < kAtRest;
            };
            // One key away from rest is enough. A rotation with all signs flipped counts as moved
            // as well, though it is the same turn.
            if (!std::ranges::all_of(track->keys, isAtRest)) {
                moved_.insert({channel.target_node, part});
            }
            channels.push_back({channel.target_node, part, track});
        }
        return channels;
    }

    KeyTrack ReadKeys(const tinygltf::AnimationSampler& sampler, Part part) const {
        const std::size_t size = part == Part::Rotation ? 4 : 3;
        const std::vector<float> times = file_.Numbers(sampler.input, 1);
        const std::vector<float> numbers = file_.Numbers(sampler.output, size);
        const bool isCurve = sampler.interpolation == "CUBICSPLINE";
        KeyTrack track;
        track.interpolation = isCurve                           ? KeyTrack::Interpolation::Cubic
                              : sampler.interpolation == "STEP" ? KeyTrack::Interpolation::Step
                              : part == Part::Rotation          ? KeyTrack::Interpolation::Rotation
                                                                : KeyTrack::Interpolation::Linear;
        // A cubic sampler stores three values for each time: 5 times of a position need 5 * 3 * 3
        // = 45 numbers, against 15 for the other kinds.
        if (numbers.size() != times.size() * size * (isCurve ? 3 : 1)) {
            file_.Fail("has an animation with other times than values");
        }
        const auto value = [&](std::size_t index) {
            glm::vec4 read(0);
            for (std::size_t i = 0; i < size; ++i)
                read[static_cast<int>(i)] = numbers[index * size + i];
            // The same mirroring as for the nodes. Tangents are read through here too, so they
            // turn with their values.
            if (part == Part::Position) read.x = -read.x;
            if (part == Part::Rotation) read = {read.x, -read.y, -read.z, read.w};
            return read;
        };
        for (std::size_t i = 0; i < times.size(); ++i) {
            // Written as a negation so that NaN fails as well.
            if (i > 0 && !(times[i] > times[i - 1])) file_.Fail("has times that do not rise");
            // glTF stores the incoming tangent, the value and the outgoing tangent in turn, but a
            // key takes the value first: key 1 reads the values at 4, 3 and 5.
            track.keys.push_back(
                isCurve ? KeyTrack::Key{times[i], value(i * 3 + 1), value(i * 3), value(i * 3 + 2)}
                        : KeyTrack::Key{times[i], value(i)});
        }
        return track;
    }

    void PackClip(const std::string& name, const std::vector<Channel>& channels, json head) {
        float length = 0;
        std::vector<JointTrack> tracks;
        for (const Channel& channel : channels) {
            // Measured before the skip, so a resting channel that lasts 2 seconds still makes the
            // clip that long.
            length = std::max(length, channel.track->keys.back().time);
            // What no clip ever moves is left out.
            if (!moved_.contains({channel.node, channel.part})) continue;
            tracks.push_back({paths_[channel.node], channel.part,
                              [track = channel.track](float time) { return track->At(time); }});
        }
        // Replaces a length that the details of the clip may give.
        head["length"] = length;
        Add(EntryName(name), "clip", ClipBytes(tracks, std::move(head)));
    }

    const Source& source_;
    GltfFile file_;
    Entries entries_;
    std::vector<std::string> paths_;  // of the nodes
    // By node, like paths_; set once FindPaths has been there.
    std::vector<bool> isFound_;
    // Holds the skin that the mesh was packed with, -1 for none.
    std::map<int, int> skins_;  // by mesh
    std::set<int> materials_;   // that are packed
    std::set<int> images_;
    std::set<std::pair<int, Part>> moved_;  // joints that do not rest all the time
};

}  // namespace

Entries PackModel(const Source& source) {
    try {
        return ModelPacker(source).Pack();
    } catch (const SourceError&) {
        // Passed on as it is, so that the handler below does not wrap it again and lose its place
        // in the file.
        throw;
    } catch (const std::exception& e) {
        throw SourceError(source.file, 0, e.what());
    }
}

}  // namespace game::pack
