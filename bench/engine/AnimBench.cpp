/*
 * Measures whole frames of many animated, skinned figures. The benchmark builds one state graph,
 * two clips, one mesh and one material, which all figures share, while MakeFigure gives each
 * figure its own bones and state machine. Stage then runs the timed frames. The bone names in
 * MakeFigure and the paths in Walk describe the same tree and have to change together.
 */
#include <benchmark/benchmark.h>

#include <cmath>
#include <string>
#include <vector>

#include "bench/engine/Stage.h"
#include "engine/anim/Bindings.h"
#include "engine/anim/StateMachine.h"
#include "engine/draw/SkinnedMeshRenderer.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

constexpr int kFigures = 300;
constexpr int kBones = 25;

/// A clip that turns every bone and moves the first, at 30 poses in a second.
Clip& Walk(const std::string& name) {
    Clip& clip = Asset::Make<Clip>(name);
    clip.length = 1;
    clip.loop = true;
    // 31 poses enclose 30 steps, so the last lies at the clip's end and nearly equals the first,
    // which closes the loop.
    clip.poses = 31;
    clip.positions.joints = {0};
    std::string path;
    // Bone 0 gets "hips/0", bone 1 "hips/0/1" and bone 4 "hips/0/1/2/3/4"; bone 5 starts anew with
    // "hips/5". A joint is the index of its path in this list.
    for (int bone = 0; bone < kBones; ++bone) {
        // Five limbs of five bones each.
        path = bone % 5 == 0 ? "hips/" + std::to_string(bone) : path + "/" + std::to_string(bone);
        clip.paths.push_back(path);
        clip.rotations.joints.push_back(static_cast<std::uint16_t>(bone));
    }
    for (int pose = 0; pose < clip.poses; ++pose) {
        const float angle = std::sin(static_cast<float>(pose) / 30 * 6.28f);
        clip.positions.values.emplace_back(0, angle * 0.1f, 0);
        // Rotations lie pose by pose, 25 in a row, as unit quaternions scaled to 16 bits with the
        // cosine last. Pose 0 gives {0, 0, 0, 32767}.
        for (int bone = 0; bone < kBones; ++bone) {
            clip.rotations.values.push_back({static_cast<std::int16_t>(std::sin(angle) * 32767), 0,
                                             0,
                                             static_cast<std::int16_t>(std::cos(angle) * 32767)});
        }
    }
    return clip;
}

SkinnedMeshRenderer& MakeFigure(StateGraph& graph) {
    SceneObject& figure = SceneObject::Create("figure");
    Transform& hips = SceneObject::Create("hips", &figure.GetTransform()).GetTransform();
    auto& body = SceneObject::Create("body", &figure.GetTransform()).Add<SkinnedMeshRenderer>();
    std::vector<Handle<Transform>> bones;
    for (int bone = 0; bone < kBones; ++bone) {
        // The same rule as in Walk: a limb's first bone hangs from the hips, the others from the
        // bone made just before.
        Transform* above = bone % 5 == 0 ? &hips : bones.back().get();
        bones.emplace_back(&SceneObject::Create(std::to_string(bone), above).GetTransform());
    }
    body.SetBones(bones);
    body.rootBone = bones.front();
    figure.Add<StateMachine>().SetGraph(&graph);
    return body;
}

/// Whole frames of 300 figures in sight, drawn but for the triangles. In the second kind each of
/// them is on its way from one state to another.
void BM_PlayingFigures(benchmark::State& state) {
    Stage stage;
    DescribeAnim();
    StateGraph& graph = StateGraph::Parse(
        R"({"layers": [{"states": [{"name": "walk"}, {"name": "run"}]}]})", "graph");
    graph.SetClips({&Walk("walk"), &Walk("run")});
    Mesh& mesh = Asset::Make<Mesh>("figure");
    mesh.vertices = {{0, 0, 0}, {0, 2, 0}, {1, 0, 0}};
    mesh.boneWeights.resize(3);
    // One bind pose for each bone that MakeFigure passes to SetBones.
    mesh.bindPoses.assign(kBones, Matrix4(1));
    mesh.triangles = {{0, 1, 2}};
    mesh.Apply();
    Material& material = Asset::Make<Material>("figure", Shader::Find("Standard"));
    for (int i = 0; i < kFigures; ++i) {
        SkinnedMeshRenderer& body = MakeFigure(graph);
        body.mesh = &mesh;
        body.SetSharedMaterial(&material);
        // Moves the whole figure, not just its body. Rows of 20 run from x = -10 to 9, and 15 rows
        // from z = 30 to 44.
        body.GetTransform().Root().SetPosition({i % 20 - 10, 0, 30 + i / 20});
    }
    if (state.range(0) != 0) {
        // The fade is so long that it is still under way when the measurement ends.
        for (const auto& machine : World::All<StateMachine>()) machine->CrossFade("run", 1e6f);
    }
    stage.Run(state);
}
BENCHMARK(BM_PlayingFigures)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
