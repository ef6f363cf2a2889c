#include "control/input/FInput.h"
#include "control/input/joystackPanelControl.h"
#include "data/settings/SystemSetting.h"
#include "engine/system/Input.h"
#include "tests/control/PlayerTest.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UINameEnum.h"

namespace game {
namespace {

using engine::Input;
using engine::TouchPhase;
using engine::Vector2;
using engine::Vector3;

struct JoystickTest : PlayerTest {
    static void Push(Vector2 from, Vector2 by) {
        Input::PostTouch(0, TouchPhase::Began, from);
        Input::PostTouch(0, TouchPhase::Moved, from + by);
        RunFrames(3);
    }
    static void Release() {
        Input::PostTouch(0, TouchPhase::Ended, Input::MousePosition());
        RunSeconds(0.3f);
    }
    static Vector3 Direction() { return Moves().mVariables.ManualDir; }

    joystackPanelControl& stick =
        *Find(UINameEnum::InGameUI, "Joystick").Get<joystackPanelControl>();
    engine::Transform& ring = stick.joystackBack->GetTransform();
    engine::Transform& knob = stick.joystackCenter->GetTransform();
};

TEST_F(JoystickTest, SteersFromTheLeftHalfBeyondItsDeadZone) {
    const struct {
        const char* name;
        Vector2 from, by;
        Vector3 direction;
    } cases[] = {
        {"too short", {300, 300}, {29.9f, 0}, {0, 0, 0}},
        {"long enough", {300, 300}, {0, -30}, {0, -1, 0}},
        {"the middle", {640, 300}, {200, 0}, {1, 0, 0}},
        {"the right half", {641, 300}, {-200, 0}, {0, 0, 0}},
        {"on the chat's button", {500, 70}, {0, 200}, {0, 0, 0}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Push(c.from, c.by);
        EXPECT_LT(glm::distance(Direction(), c.direction), 0.001f);
        EXPECT_EQ(ring.Owner().ActiveSelf(), c.direction != Vector3(0));
        Release();
        EXPECT_EQ(Direction(), Vector3(0));
        EXPECT_FALSE(ring.Owner().ActiveSelf());
    }
}

TEST_F(JoystickTest, TheRingFollowsTheFingerUnlessTheSettingFixesIt) {
    const Vector3 rest = ring.LocalPosition();
    Push({400, 350}, {200, 0});
    EXPECT_LT(glm::distance(ring.LocalPosition(), Vector3(320, 280, 0)), 0.1f);
    EXPECT_LT(glm::distance(knob.LocalPosition(), Vector3(390, 280, 0)), 0.1f) << "on the rim";
    Release();

    SystemSetting::SetJoystack(false);
    Push({400, 350}, {0, 40});
    EXPECT_EQ(ring.LocalPosition(), rest);
    EXPECT_EQ(knob.LocalPosition(), rest + Vector3(0, 40, 0));
}

TEST_F(JoystickTest, AQuickSecondDragKeepsTheRing) {
    Push({300, 300}, {50, 0});
    Input::PostTouch(0, TouchPhase::Ended, Input::MousePosition());
    Push({300, 300}, {50, 0});
    RunSeconds(1);
    EXPECT_TRUE(ring.Owner().ActiveSelf());
}

TEST_F(JoystickTest, FollowsItsOwnFingerOnly) {
    const Vector2 button =
        *Find(UINameEnum::InGameUI, "Menu/Bag").GetInChildren<engine::PointerTarget>()->Middle();
    const auto touch = [](int finger, TouchPhase phase, Vector2 place) {
        Input::PostTouch(finger, phase, place);
        RunFrames(2);
    };
    touch(0, TouchPhase::Began, button);  // a thumb rests on the HUD
    touch(1, TouchPhase::Began, {300, 300});
    touch(1, TouchPhase::Moved, {300, 400});
    EXPECT_EQ(Direction(), Vector3(0, 1, 0));
    touch(2, TouchPhase::Began, {400, 300});
    touch(2, TouchPhase::Moved, {500, 300});
    touch(2, TouchPhase::Ended, {500, 300});
    touch(0, TouchPhase::Moved, {900, 400});
    touch(0, TouchPhase::Ended, {900, 400});
    EXPECT_EQ(Direction(), Vector3(0, 1, 0));
    touch(1, TouchPhase::Canceled, {300, 400});
    EXPECT_EQ(Direction(), Vector3(0));
}

TEST_F(JoystickTest, AWindowOverTheHudEndsTheWalk) {
    Push({300, 300}, {50, 0});
    RunScript("OpenWindow('BagSysWindowUI')");
    RunSeconds(1);
    EXPECT_FALSE(Hero()->CurInMoving());
}

TEST_F(JoystickTest, AKeyButtonIsPressedForOneFrame) {
    auto& button = engine::SceneObject::Create("key").Add<KeyBinding>();
    button.keyCode = UIKeyCode::Button2;
    RunFrames();
    button.OnClick();
    button.OnClick();
    EXPECT_TRUE(FInput::ins->GetKeyDown(UIKeyCode::Button2));
    EXPECT_FALSE(FInput::ins->GetKeyDown(UIKeyCode::Button1));
    RunFrames();
    EXPECT_FALSE(FInput::ins->GetKeyDown(UIKeyCode::Button2));
}

}  // namespace
}  // namespace game
