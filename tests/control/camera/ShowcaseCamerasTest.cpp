#include "control/camera/ExhibitionCameraAnimation.h"
#include "control/camera/FittingCameraControl.h"
#include "control/camera/TFirstPersonCameraControl.h"
#include "engine/system/Input.h"
#include "tests/support/ClientTest.h"
#include "world/scene/GameScene.h"
#include "world/units/GameObjectUnit.h"

namespace game {
namespace {

using engine::SceneObject;
using engine::Vector3;

constexpr char kFlight[] = R"({
    "components": [{"class": "ExhibitionCameraAnimationSuicide"},
        {"class": "ClipPlayer", "playAutomatically": false, "defaultClip": {"$asset": "ResFile/Animations/Flights/WardenPath"}}],
    "children": [{"name": "Rig", "children": [{"name": "Camera001"}]}]})";

struct ShowcaseCamerasTest : ClientTest {
    explicit ShowcaseCamerasTest(Stage stage = Stage::Title)
        : ClientTest(stage, {{"hot_fix_file/ResFile/Camera/Round.json", kFlight}}) {}

    static SceneObject& Child(const SceneObject& parent, const char* name) {
        return SceneObject::Create(name, &parent.GetTransform());
    }

    FittingCameraControl& Fitting() const {
        auto& control = root.Add<FittingCameraControl>();
        control.m_FocusPoint = &root.GetTransform();
        control.m_camera = &camera;
        control.xSpeed = control.ySpeed = control.viewSpeed =
            3 * kFramesPerSecond;  // 3 degrees in a frame
        control.acceleration_x = control.acceleration_y = kFramesPerSecond;
        control.SetCamera(/*maxRotateX=*/20, /*minRotateX=*/0, /*maxF=*/40, /*minF=*/26,
                          /*beginFov=*/30, Vector3(0), {16, 0, 0});
        return control;
    }

    Vector3 Angles() const { return root.GetTransform().EulerDegrees(); }

    SceneObject& root = SceneObject::Create("Showcase");
    engine::Camera& camera = Child(root, "Lens").Add<engine::Camera>();
};

TEST_F(ShowcaseCamerasTest, AFlightGoesWhenTheNextOneHasTakenTheCamera) {
    auto& showcase = root.Add<ExhibitionCameraAnimation>();
    showcase.m_Camera = &camera;
    showcase.PlayCameraAnimation("Round");
    const engine::Handle first(root.GetTransform().Child(0));
    RunFrames();
    const Vector3 start = camera.GetTransform().Position();
    RunSeconds(1);
    EXPECT_GT(glm::distance(camera.GetTransform().Position(), start), 1);

    showcase.ResetCameraAnimation();
    RunSeconds(1.1f);
    ASSERT_TRUE(first);
    EXPECT_FLOAT_EQ(first->LocalPosition().z, 4.47f);
    showcase.PlayCameraAnimation("Round");
    RunFrames(2);
    EXPECT_FALSE(first);
    EXPECT_EQ(root.GetTransform().ChildCount(), 1u);

    showcase.PlayCameraAnimation("Nowhere");
    EXPECT_FALSE(TakeErrors().empty());
    EXPECT_EQ(camera.GetTransform().Parent()->Owner().Name(), "Camera001");
}

TEST_F(ShowcaseCamerasTest, TheCameraSitsOnAnActiveNodeOfTheModel) {
    auto& showcase = root.Add<ExhibitionCameraAnimation>();
    showcase.m_Camera = &camera;
    const SceneObject& model = SceneObject::Create("Model");
    Child(model, "Player01_Camera").GetTransform().SetPosition({1, 2, 3});
    Child(model, "Player02_Camera").SetActive(false);

    showcase.PlayCameraAnimation(model, 2);
    EXPECT_EQ(TakeErrors().size(), 1u);
    showcase.PlayCameraAnimation(model, 1);
    EXPECT_EQ(camera.fieldOfView, 28);
    showcase.ResetCameraAnimation();
    EXPECT_EQ(camera.GetTransform().Parent(), &root.GetTransform());
    EXPECT_EQ(camera.GetTransform().Position(), Vector3(1, 2, 3));
}

TEST_F(ShowcaseCamerasTest, OnlyAFastDragRunsOn) {
    FittingCameraControl& control = Fitting();
    control.RotateCamera(9, 0);  // during the set-up
    RunSeconds(0.6f);
    EXPECT_NEAR(Angles().y, 0, 0.01);

    control.RotateCamera(6, 0);
    RunFrames(10);
    EXPECT_NEAR(Angles().y, 3, 0.01);
    control.RotateCamera(6.1f, 0);
    RunFrames(10);
    EXPECT_NEAR(Angles().y, 3 + 3 + 2 + 1, 0.01);
}

TEST_F(ShowcaseCamerasTest, TiltAndZoomStopAtTheirLimits) {
    FittingCameraControl& control = Fitting();
    RunSeconds(0.6f);
    control.RotateCamera(5, -5);  // counts as vertical
    RunFrames(10);
    EXPECT_NEAR(Angles().x, 20, 0.01);
    EXPECT_NEAR(Angles().y, 0, 0.01);

    control.ScrollMouse(0);
    EXPECT_NEAR(camera.fieldOfView, 27, 0.01);
    control.ScrollMouse(-1);
    EXPECT_EQ(camera.fieldOfView, 26);
}

struct OrbitCameraTest : ShowcaseCamerasTest {
    OrbitCameraTest() : ShowcaseCamerasTest(Stage::InGame) {}
};

TEST_F(OrbitCameraTest, TheRightButtonTurnsAndTheWheelZooms) {
    using engine::Input;
    const GameObjectUnit* unit = nullptr;
    for (int id = 0; unit == nullptr && id < 5000; ++id) unit = GameScene::mainScene->FindUnit(id);
    ASSERT_NE(unit, nullptr);
    auto& orbit = root.Add<TFirstPersonCameraControl>();
    orbit.target = const_cast<GameObjectUnit*>(unit);
    orbit.xSpeed = orbit.ySpeed = 1;
    orbit.yMaxLimit = 60;
    orbit.scrollSpeed = 100;
    orbit.zoomMin = 4;
    orbit.zoomMax = 10;
    const auto distance = [&] {
        return glm::distance(root.GetTransform().Position(), unit->position);
    };
    orbit.SetPose({30, 0, 0});
    EXPECT_NEAR(distance(), 10, 0.01);

    Input::PostMouse({600, 500});
    RunFrames(2);
    EXPECT_NEAR(Angles().x, 30, 0.01);
    Input::PostButton(1, true, {600, 500});
    RunFrames(2);
    Input::PostMouse({800, 100});
    Input::PostWheel(1);
    RunSeconds(2);
    EXPECT_NEAR(Angles().x, 60, 0.01);
    EXPECT_NEAR(Angles().y, 20, 0.01);
    EXPECT_NEAR(distance(), 4, 0.01);
}

}  // namespace
}  // namespace game
