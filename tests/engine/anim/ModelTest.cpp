/*
 * Runs models through the whole chain: a glTF file is composed in memory and written to a
 * temporary folder, packed into a bundle, loaded, instantiated and played. The expected poses show
 * that glTF content arrives mirrored in x. Other tests cover files that accompany a model or stand
 * without one, memory after many reloads, and the single line printed for a broken file. A test
 * must write its sources before it packs, and the fixture keeps the open bundle so that it can be
 * unloaded at the end.
 */
#include <gtest/gtest.h>
#include <malloc.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/anim/StateMachine.h"
#include "engine/asset/Bundle.h"
#include "engine/base/Log.h"
#include "engine/draw/SkinnedMeshRenderer.h"
#include "engine/scene/World.h"
#include "tests/engine/Frame.h"
#include "tests/engine/asset/Pack.h"

namespace engine {
namespace {

/// A glTF file: a triangle that hangs on a hip and an arm, and what the test adds to its JSON.
class ModelFile {
public:
    // Gives the three vertices to joints 0, 1 and 0, with weights of 1, 3 and 0.5 that do not add
    // up to one. The matrices are stored column by column, so the last four numbers are the shift:
    // (-1, -2, 0) undoes the hip's place and (-4, -2, 0) the arm's, which stands at 1 + 3.
    ModelFile() {
        places = Add({0, 0, 0, 2, 0, 0, 0, 1, 0}, "VEC3");
        joints = Add({0, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0}, "VEC4");
        weights = Add({1, 0, 0, 0, 3, 0, 0, 0, 0.5f, 0, 0, 0}, "VEC4");
        // The hip stands at (1, 2, 0), the arm 3 beside it.
        bindPoses = Add({1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -1, -2, 0, 1,
                         1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -4, -2, 0, 1},
                        "MAT4");
    }

    // Appends the numbers as 32-bit floats, joints and indices included, with a view and an
    // accessor of their own, and returns the index they share. The part count comes from the
    // type's name: "VEC3" gives 3, so nine numbers make a count of 3. Call it before Bytes, which
    // writes out what has been gathered so far.
    int Add(const std::vector<float>& numbers, const std::string& type) {
        const int parts = type == "SCALAR" ? 1 : type == "MAT4" ? 16 : type[3] - '0';
        const std::string index = std::to_string(count_);
        const std::string comma = count_++ == 0 ? "" : ",";
        // The offset is the size of the bytes so far, so it must be read before the numbers are
        // appended below.
        views_ += comma + R"({"buffer": 0, "byteOffset": )" + std::to_string(bytes_.size()) +
                  R"(, "byteLength": )" + std::to_string(numbers.size() * 4) + "}";
        accessors_ += comma + R"({"componentType": 5126, "bufferView": )" + index +
                      R"(, "type": ")" + type + R"(", "count": )" +
                      std::to_string(numbers.size() / parts) + "}";
        bytes_.append(reinterpret_cast<const char*>(numbers.data()), numbers.size() * 4);
        return count_ - 1;
    }

    /// With `from` in its JSON replaced by `to`.
    std::string Bytes(const std::string& animations, const std::string& from = "",
                      const std::string& to = "") const {
        const auto n = [](int accessor) { return std::to_string(accessor); };
        // Nodes count from 0: the body, the hip and the arm. The skin lists nodes 1 and 2, so a
        // vertex's joint 0 is the hip.
        std::string json =
            R"({"asset": {"version": "2.0"}, "scenes": [{"nodes": [0, 1]}], "nodes": [
                {"name": "Body", "mesh": 0, "skin": 0},
                {"name": "Hip", "translation": [1, 2, 0], "children": [2]},
                {"name": "Arm", "translation": [3, 0, 0]}],
            "skins": [{"joints": [1, 2], "inverseBindMatrices": )" +
            n(bindPoses) + R"(}],
            "meshes": [{"name": "Skin", "primitives": [{"attributes": {"POSITION": )" +
            n(places) + R"(, "JOINTS_0": )" + n(joints) + R"(, "WEIGHTS_0": )" + n(weights) +
            R"(}}]}],
            "animations": [)" +
            animations + R"(], "accessors": [)" + accessors_ + R"(], "bufferViews": [)" + views_ +
            R"(], "buffers": [{"byteLength": )" + std::to_string(bytes_.size()) + "}]}";
        // Changes the first occurrence only. `from` must occur in the JSON, or replace throws
        // std::out_of_range.
        if (!from.empty()) json.replace(json.find(from), from.size(), to);
        // Chunks of a binary glTF file have lengths divisible by 4, and spaces do not alter JSON.
        // A length of 13 gets 3 spaces, 12 gets none. The floats need no padding.
        json.append((4 - json.size() % 4) % 4, ' ');
        std::string file = "glTF";
        const auto add = [&](std::size_t number) {
            const auto small = static_cast<std::uint32_t>(number);
            file.append(reinterpret_cast<const char*>(&small), 4);
        };
        // 28 bytes surround the two contents: "glTF" and two numbers make 12, and each chunk has 8
        // for its length and its name.
        add(2), add(28 + json.size() + bytes_.size());
        add(json.size()), file += "JSON" + json;
        // The explicit length keeps the zero byte, at which a plain literal would end.
        add(bytes_.size()), file += std::string("BIN\0", 4) + bytes_;
        return file;
    }

private:
    int places, joints, weights, bindPoses;
    int count_ = 0;
    std::string accessors_, views_, bytes_;
};

/// One channel that moves a node between two keys.
std::string Animation(const std::string& name, int times, int values, int node,
                      const std::string& path) {
    // `times` and `values` are indices that ModelFile::Add returned, and `node` is the place in
    // the file's node list: 1 for the hip, 2 for the arm.
    return R"({"name": ")" + name + R"(", "channels": [{"sampler": 0, "target": {"node": )" +
           std::to_string(node) + R"(, "path": ")" + path + R"("}}], "samplers": [{"input": )" +
           std::to_string(times) + R"(, "output": )" + std::to_string(values) + "}]}";
}

class ModelTest : public testing::Test {
protected:
    // The scene goes before the assets it uses. A test that only packs has opened no bundle, hence
    // the check.
    void TearDown() override {
        World::Quit();
        if (bundle) bundle->Unload(true);
        DeletePending();
    }

    /// Packs "hero" and puts a copy into the scene.
    SceneObject& Load() {
        EXPECT_EQ(Pack(folder), "packed 1 of 1 files\n");
        bundle = Bundle::OpenFile(folder / "out/InternalRes/hero.velt3d");
        return Instantiate(*bundle->Load<SceneObject>("hero"));
    }

    TemporaryFolder folder;
    Handle<Bundle> bundle;
};

TEST_F(ModelTest, FigureStandsAndMovesMirrored) {
    ModelFile file;
    const int times = file.Add({0, 0.5f}, "SCALAR");
    // Two quaternions: no turn, then 90 degrees about y.
    const int turn = file.Add({0, 0, 0, 1, 0, 0.70710678f, 0, 0.70710678f}, "VEC4");
    const int way = file.Add({3, 0, 0, 5, 0, 0}, "VEC3");
    folder.Write("source/InternalRes/hero.glb",
                 file.Bytes(Animation("turn", times, turn, 1, "rotation") + "," +
                            Animation("reach", times, way, 2, "translation")));
    const SceneObject& figure = Load();
    const Transform& hip = *figure.GetTransform().FindChild("Hip");
    const Transform& arm = *hip.FindChild("Arm");
    // Mirroring turns x = 1 into -1, and the arm's 1 + 3 into -4.
    EXPECT_EQ(hip.LocalPosition(), Vector3(-1, 2, 0));
    EXPECT_EQ(arm.Position(), Vector3(-4, 2, 0));

    // Without a state graph its first clip plays.
    ClipPlayer& player = *figure.Get<ClipPlayer>();
    // 16 frames are 0.25 s, half of the clip: 45 degrees, which mirroring turns the other way, to
    // 315.
    RunFrames(16);
    EXPECT_NEAR(hip.LocalEulerDegrees().y, 360 - 45, 0.1f);
    player.Play("reach");
    RunFrames(16);
    // Halfway from 3 to 5 is 4, mirrored -4. "reach" moves the arm alone, so the hip keeps the
    // turn in which "turn" left it.
    EXPECT_NEAR(arm.LocalPosition().x, -4, 0.01f);
    EXPECT_NEAR(hip.LocalEulerDegrees().y, 360 - 45, 0.1f);
}

TEST_F(ModelTest, StateGraphBesideTheModelMovesIt) {
    ModelFile file;
    const int times = file.Add({0, 0.5f}, "SCALAR");
    const int way = file.Add({3, 0, 0, 5, 0, 0}, "VEC3");
    folder.Write("source/InternalRes/hero.glb",
                 file.Bytes(Animation("idle", times, way, 2, "translation")));
    // The graph takes over everything from the one it is like and adds to it. The entries for
    // "idle" are merged: the loop comes from here, the event from there.
    folder.Write("source/InternalRes/hero.graph.json",
                 R"({"like": "all/any.graph.json", "clips": {"idle": {"loop": true}}})");
    folder.Write("source/InternalRes/all/any.graph.json",
                 R"({"triggers": ["jump"], "layers": [{"name": "Body",
                     "fromAny": [{"to": "jump", "when": ["jump"]}],
                     "states": [{"name": "idle"}, {"name": "jump"}]}],
                     "clips": {"idle": {"events": [{"time": 0.1, "method": "OnIdle"}]}}})");
    LogCapture log;
    const SceneObject& figure = Load();
    StateMachine& machine = *figure.Get<StateMachine>();
    machine.culling = StateMachine::Culling::Nothing;  // there is no camera
    RunFrames(16);
    EXPECT_TRUE(machine.Current().IsNamed("idle"));
    EXPECT_TRUE(machine.Current().loop);
    EXPECT_NEAR(figure.GetTransform().FindChild("Hip/Arm")->LocalPosition().x, -4, 0.01f);
    EXPECT_EQ(machine.Clips().front()->events.size(), 1u);
    // The graph has the state "jump", but this model has no such clip, so the play is refused.
    // Neither that nor the event without a receiver may leave a line in the log.
    EXPECT_FALSE(machine.Play("jump"));  // others have a clip for it
    for (const std::string& line : log.Take()) ADD_FAILURE() << line;

    // What a model is made of counts when it changes.
    EXPECT_EQ(Pack(folder), "");
    folder.Write("source/InternalRes/all/any.graph.json", "{}");
    EXPECT_EQ(Pack(folder), "packed 1 of 1 files\n");
}

TEST_F(ModelTest, ClipOfItsOwnMovesAnyFigure) {
    const auto write = [&](const std::string& keys) {
        folder.Write("source/InternalRes/hero.clip.json",
                     R"({"length": 1, "joints": {"arm": {"position": [[0, 0, 2, 0], [1, 4, 2, 0]],
                         "euler": )" +
                         keys + "}}}");
    };
    write("[[0, 0, 0, 0], [1, 0, 90, 0]]");
    EXPECT_EQ(Pack(folder), "packed 1 of 1 files\n");
    bundle = Bundle::OpenFile(folder / "out/InternalRes/hero.velt3d");
    SceneObject& figure = SceneObject::Create();
    const Transform& arm = SceneObject::Create("arm", &figure.GetTransform()).GetTransform();
    auto& player = figure.Add<ClipPlayer>();
    player.defaultClip = bundle->Load<Clip>("hero");
    ASSERT_TRUE(player.Play());
    // 32 frames are half of the one-second clip. Unlike a model's movement this one is not
    // mirrored: x goes to +2 on its way to 4.
    RunFrames(32);
    EXPECT_NEAR(arm.LocalPosition().x, 2, 0.01f);
    EXPECT_NEAR(arm.LocalPosition().y, 2, 0.01f);
    EXPECT_NEAR(arm.LocalEulerDegrees().y, 45, 0.2f);

    // No keys at all, a time that does not advance, a number too large for a float, and something
    // that is no list.
    for (const char* keys : {"[]", "[[0, 0, 0, 0], [0, 1, 0, 0]]", "[[0, 1e99, 0, 0]]", "7"}) {
        write(keys);
        const std::string printed = Pack(folder);
        EXPECT_TRUE(printed.starts_with("failed: ")) << keys;
        EXPECT_NE(printed.find("InternalRes/hero.clip.json:2: "), std::string::npos) << printed;
    }
}

TEST_F(ModelTest, LeavesNothingBehindWhenItIsUnloaded) {
    ModelFile file;
    const int times = file.Add({0, 0.5f}, "SCALAR");
    const int way = file.Add({3, 0, 0, 5, 0, 0}, "VEC3");
    folder.Write("source/InternalRes/hero.glb",
                 file.Bytes(Animation("idle", times, way, 2, "translation")));
    folder.Write("source/InternalRes/hero.graph.json",
                 R"({"layers": [{"name": "Body", "states": [{"name": "idle"}]}]})");
    Load();
    // Tears everything down in the order of TearDown and loads the packed file again, without
    // packing. Drawing with own materials for two frames makes what they allocate count too.
    const auto loadAgain = [&] {
        World::Quit();
        bundle->Unload(true);
        DeletePending();
        bundle = Bundle::OpenFile(folder / "out/InternalRes/hero.velt3d");
        SceneObject& figure = Instantiate(*bundle->Load<SceneObject>("hero"));
        figure.GetInChildren<SkinnedMeshRenderer>()->OwnMaterials();
        RunFrames(2);
    };
    // The first rounds fill caches that stay. Both measurements are taken at the same point of a
    // round, with one copy standing in the scene, so that copy cancels out.
    for (int i = 0; i < 10; ++i) loadAgain();
    const std::size_t assets = Asset::Count();
    const std::size_t bytes = mallinfo2().uordblks;
    for (int i = 0; i < 400; ++i) loadAgain();
    EXPECT_EQ(Asset::Count(), assets);
    // Ten bytes a round, below the smallest block; malloc's caches vary by a few kilobytes.
    EXPECT_LE(mallinfo2().uordblks, bytes + 4000);
}

TEST_F(ModelTest, BrokenModelIsRefusedWithOneLine) {
    ModelFile file;
    const int times = file.Add({0, 0.5f}, "SCALAR");
    const int back = file.Add({0.5f, 0}, "SCALAR");
    const int years = file.Add({0, 1e9f}, "SCALAR");
    const int way = file.Add({3, 0, 0, 5, 0, 0}, "VEC3");
    const int nowhere = file.Add({3, 0, 0, NAN, 0, 0}, "VEC3");
    // As vertex indices these end in -1, outside the three vertices.
    const std::string corners = std::to_string(file.Add({0, 1, -1}, "SCALAR"));
    const std::string whole = file.Bytes("");
    // Most cases spoil one spot of a file that is otherwise whole. "Too few values" pairs two keys
    // with three numbers each where a rotation needs four. In "too few joints" a vertex still
    // refers to joint 1, which the shortened skin no longer has.
    const struct {
        const char* fault;
        std::string bytes;
    } cases[] = {
        {"nothing", ""},
        {"half", whole.substr(0, whole.size() / 2)},
        {"a node below itself", file.Bytes("", "[2]", "[1]")},
        {"a joint that does not exist", file.Bytes("", "[1, 2]", "[1, 9]")},
        {"too few joints", file.Bytes("", "[1, 2]", "[1]")},
        {"a mesh that does not exist", file.Bytes("", R"("mesh": 0)", R"("mesh": 1)")},
        {"a place with two numbers", file.Bytes("", "[1, 2, 0]", "[1, 2]")},
        {"numbers beyond the end", file.Bytes("", R"("count": 3)", R"("count": 3000)")},
        {"a vertex that does not exist",
         file.Bytes("", R"([{"attributes")", R"([{"indices": )" + corners + R"(, "attributes")")},
        {"a place beyond all numbers", file.Bytes("", "[1, 2, 0]", "[1, 2, 1e99]")},
        {"a position that is not a number", file.Bytes(Animation("a", times, nowhere, 1, "scale"))},
        {"a movement of years", file.Bytes(Animation("a", years, way, 1, "translation"))},
        {"a time that goes back", file.Bytes(Animation("a", back, way, 1, "translation"))},
        {"too few values", file.Bytes(Animation("a", times, way, 1, "rotation"))},
        {"an animated node that does not exist",
         file.Bytes(Animation("a", times, way, 7, "scale"))},
    };
    // Each round overwrites the same file, so a refusal must not keep the next one from being
    // looked at.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.fault);
        folder.Write("source/InternalRes/hero.glb", c.bytes);
        const std::string printed = Pack(folder);
        EXPECT_TRUE(printed.starts_with("failed: ")) << printed;
        EXPECT_NE(printed.find("InternalRes/hero.glb: "), std::string::npos) << printed;
        EXPECT_EQ(std::ranges::count(printed, '\n'), 1) << printed;
    }
}

}  // namespace
}  // namespace engine
