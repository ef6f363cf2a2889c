#include <algorithm>
#include <filesystem>

#include "engine/anim/StateMachine.h"
#include "engine/asset/Bundle.h"
#include "engine/draw/Light.h"
#include "engine/draw/SkinnedMeshRenderer.h"
#include "tests/engine/asset/Pack.h"
#include "tests/engine/draw/DrawingTest.h"
#include "tests/engine/draw/Shapes.h"

namespace engine {
namespace {

constexpr int kFigures = 11;

/// A box that hangs from its joint, or stands on it.
struct Limb {
    const char* path;
    Vector3 joint;  // from the one above
    Vector3 size;
    bool stands;
    Color color;
};
constexpr Color kCloth{0.25f, 0.4f, 0.7f, 1};
constexpr Color kSkin{0.9f, 0.7f, 0.55f, 1};
constexpr Color kLeather{0.4f, 0.27f, 0.18f, 1};
const Limb kLimbs[] = {
    {"Hips", {0, 0.95f, 0}, {0.36f, 0.2f, 0.22f}, true, kLeather},
    {"Hips/Chest", {0, 0.2f, 0}, {0.44f, 0.42f, 0.26f}, true, kCloth},
    {"Hips/Chest/Head", {0, 0.46f, 0}, {0.24f, 0.28f, 0.26f}, true, kSkin},
    {"Hips/Chest/Arm_L", {-0.29f, 0.38f, 0}, {0.13f, 0.3f, 0.14f}, false, kCloth},
    {"Hips/Chest/Arm_L/Hand", {0, -0.3f, 0}, {0.11f, 0.3f, 0.12f}, false, kSkin},
    {"Hips/Chest/Arm_R", {0.29f, 0.38f, 0}, {0.13f, 0.3f, 0.14f}, false, kCloth},
    {"Hips/Chest/Arm_R/Hand", {0, -0.3f, 0}, {0.11f, 0.3f, 0.12f}, false, kSkin},
    {"Hips/Chest/Arm_R/Hand/Sword", {0, -0.28f, 0.35f}, {0.05f, 0.05f, 0.9f}, false, {1, 1, 1, 1}},
    {"Hips/Leg_L", {-0.11f, 0, 0}, {0.16f, 0.45f, 0.18f}, false, kLeather},
    {"Hips/Leg_L/Foot", {0, -0.45f, 0}, {0.14f, 0.5f, 0.16f}, false, kLeather},
    {"Hips/Leg_R", {0.11f, 0, 0}, {0.16f, 0.45f, 0.18f}, false, kLeather},
    {"Hips/Leg_R/Foot", {0, -0.45f, 0}, {0.14f, 0.5f, 0.16f}, false, kLeather},
};

constexpr const char* kIdle = R"({"length": 2, "loop": true, "joints": {
    "Hips/Chest": {"euler": [[0, 0, 0, 0], [1, 3, 0, 0], [2, 0, 0, 0]]},
    "Hips/Chest/Arm_R/Hand": {"euler": [[0, -20, 0, 0]]}}})";
constexpr const char* kRun = R"({"length": 0.6, "loop": true, "joints": {
    "Hips": {"position": [[0, 0, 0.9, 0], [0.15, 0, 1, 0], [0.3, 0, 0.9, 0], [0.45, 0, 1, 0],
                          [0.6, 0, 0.9, 0]]},
    "Hips/Chest": {"euler": [[0, 15, 12, 0], [0.3, 15, -12, 0], [0.6, 15, 12, 0]]},
    "Hips/Chest/Arm_L": {"euler": [[0, 45, 0, 0], [0.3, -45, 0, 0], [0.6, 45, 0, 0]]},
    "Hips/Chest/Arm_L/Hand": {"euler": [[0, -80, 0, 0]]},
    "Hips/Chest/Arm_R": {"euler": [[0, -45, 0, 0], [0.3, 45, 0, 0], [0.6, -45, 0, 0]]},
    "Hips/Chest/Arm_R/Hand": {"euler": [[0, -80, 0, 0]]},
    "Hips/Leg_L": {"euler": [[0, -50, 0, 0], [0.3, 40, 0, 0], [0.6, -50, 0, 0]]},
    "Hips/Leg_L/Foot": {"euler": [[0, 20, 0, 0], [0.3, 30, 0, 0], [0.45, 90, 0, 0], [0.6, 20, 0, 0]]},
    "Hips/Leg_R": {"euler": [[0, 40, 0, 0], [0.3, -50, 0, 0], [0.6, 40, 0, 0]]},
    "Hips/Leg_R/Foot": {"euler": [[0, 30, 0, 0], [0.15, 90, 0, 0], [0.3, 20, 0, 0], [0.6, 30, 0, 0]]}
    }})";
constexpr const char* kAttack = R"({"length": 0.6, "joints": {
    "Hips": {"position": [[0, 0, 0.95, 0], [0.35, 0, 0.85, 0.15], [0.6, 0, 0.95, 0]]},
    "Hips/Chest": {"euler": [[0, 0, 0, 0], [0.2, -10, 35, 0], [0.35, 20, -35, 0], [0.6, 0, 0, 0]]},
    "Hips/Chest/Arm_R": {"euler": [[0, 0, 0, 0], [0.2, -190, 0, 0], [0.35, -60, 0, 0], [0.6, 0, 0, 0]]},
    "Hips/Leg_L": {"euler": [[0, 0, 0, 0], [0.35, -45, 0, 0], [0.6, 0, 0, 0]]},
    "Hips/Leg_L/Foot": {"euler": [[0, 0, 0, 0], [0.35, 45, 0, 0], [0.6, 0, 0, 0]]},
    "Hips/Leg_R": {"euler": [[0, 0, 0, 0], [0.35, 25, 0, 0], [0.6, 0, 0, 0]]}}})";

/// A picture to look at, in out/pictures/.
class AnimPictures : public DrawingTest {
protected:
    AnimPictures() : DrawingTest(1680, 280) {
        Light& sun = SceneObject::Create("Sun").Add<Light>();
        sun.kind = LightKind::Directional;
        sun.GetTransform().SetEulerDegrees({40, -30, 0});
        eye->backgroundColor = {0.62f, 0.72f, 0.8f, 1};
        eye->orthographic = true;
        eye->orthographicSize = 1.3f;
        eye->GetTransform().SetPosition({0, 1.1f, -20});

        Shapes shapes;
        std::vector<Vector3> joints;
        for (const Limb& limb : kLimbs) {
            const std::string_view path = limb.path;
            Vector3 joint = limb.joint;
            for (std::size_t i = 0; i < joints.size(); ++i) {
                if (path.substr(0, path.rfind('/')) == kLimbs[i].path) joint += joints[i];
            }
            joints.push_back(joint);
            shapes.At(joint - Vector3(0, limb.stands ? 0 : limb.size.y, 0))
                .Box(limb.size, limb.color);
        }
        mesh_ = &shapes.Make("figure");
        const std::size_t corners = mesh_->vertices.size() / joints.size();
        for (std::size_t i = 0; i < joints.size(); ++i) {
            mesh_->bindPoses.push_back(glm::translate(Matrix4(1), -joints[i]));
            const BoneWeight whole{{static_cast<std::uint8_t>(i), 0, 0, 0}, {1, 0, 0, 0}};
            mesh_->boneWeights.insert(mesh_->boneWeights.end(), corners, whole);
        }
        mesh_->Apply();
    }

    /// Clips as the packer makes them of their texts.
    Handle<Clip> Load(const std::string& name, const char* text) {
        folder_.Write("source/InternalRes/" + name + ".clip.json", text);
        Pack(folder_);
        Bundle* bundle = Bundle::OpenFile(folder_ / ("out/InternalRes/" + name + ".velt3d"));
        auto* clip = bundle->Load<Clip>(name);
        bundle->Unload(false);
        return clip;
    }

    SceneObject& MakeFigure(StateGraph& graph) {
        SceneObject& figure = SceneObject::Create("figure");
        auto& body = figure.Add<SkinnedMeshRenderer>();
        for (const Limb& limb : kLimbs) {
            const std::string path = limb.path;
            const std::size_t end = path.rfind('/');
            Transform* above = end == std::string::npos
                                   ? &figure.GetTransform()
                                   : figure.GetTransform().FindChild(path.substr(0, end));
            Transform& bone = SceneObject::Create(path.substr(end + 1), above).GetTransform();
            bone.SetLocalPosition(limb.joint);
            body.bones.emplace_back(&bone);
        }
        body.rootBone = body.bones.front();
        body.mesh = mesh_;
        body.SetSharedMaterial(&material_);
        figure.Add<StateMachine>().SetGraph(&graph);
        return figure;
    }

private:
    Handle<Mesh> mesh_;
    Material& material_ = MakeMaterial("Standard");
    TemporaryFolder folder_;
};

/// One figure at several moments: it stands, runs from 0.3 s on and attacks after 0.9 s.
TEST_F(AnimPictures, FigureGoesSmoothlyFromStandingToRunningToAnAttack) {
    StateGraph& graph = StateGraph::Parse(R"({"bools": ["move"], "layers": [{"states": [
        {"name": "idle", "exits": [{"to": "run", "when": ["move"], "seconds": 0.2}]},
        {"name": "run"}, {"name": "attack"}]}]})",
                                          "graph");
    graph.SetClips({Load("idle", kIdle), Load("run", kRun), Load("attack", kAttack)});
    float highest = 0;
    for (int i = 0; i < kFigures; ++i) {
        SceneObject& figure = MakeFigure(graph);
        figure.GetTransform().SetPosition({1.4f * static_cast<float>(i - kFigures / 2), 0, 0});
        figure.GetTransform().SetEulerDegrees({0, 125, 0});
        const Transform& hand = *figure.GetTransform().FindChild("Hips/Chest/Arm_R/Hand");
        StateMachine& machine = *figure.Get<StateMachine>();
        machine.Advance(0);
        for (int step = 0; step < 8 * i; ++step) {
            const Vector3 before = hand.Position();
            if (step == 18) machine.SetBool(StateMachine::Hash("move"), true);
            if (step == 54) machine.Play("attack");
            machine.Advance(1.0f / 60);
            EXPECT_LT(glm::distance(hand.Position(), before), 0.3f) << "in step " << step;
            highest = std::max(highest, hand.Position().y);
        }
        machine.speed = 0;
    }
    EXPECT_GT(highest, 1.7f);
    Engine::RunFrame();
    std::filesystem::create_directories("out/pictures");
    Window::SavePicture("out/pictures/blend.png");
}

}  // namespace
}  // namespace engine
