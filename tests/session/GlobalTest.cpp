#include "core/frame/Updater.h"
#include "session/Global.h"
#include "tests/support/ClientTest.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {
namespace {

using engine::SceneObject;

struct GlobalTest : ClientTest {
    Global& roots = Global::Instance();
};

TEST_F(GlobalTest, ASecondOneStaysInert) {
    const std::size_t steps = Updater::Instance().onSysUpdate.Size();
    SceneObject& other = SceneObject::Create("second");
    other.Add<Global>();
    EXPECT_EQ(Updater::Instance().onSysUpdate.Size(), steps);
    engine::DestroyNow(&other);
    EXPECT_EQ(Updater::Instance().onSysUpdate.Size(), steps);
    EXPECT_EQ(&Global::Instance(), &roots);
}

TEST_F(GlobalTest, TheCameraComesFromTheSceneOrThePackage) {
    ASSERT_NE(roots.MainCamera(), nullptr);
    EXPECT_TRUE(roots.HasMainCamera());
    EXPECT_EQ(roots.Camera_Game_Root()->Name(), "Camera_Game_Root");
    EXPECT_FALSE(roots.Camera_Game()->ActiveSelf()) << "nobody plays yet";

    // One that stands in the scene already is taken as it is.
    engine::DestroyNow(roots.Camera_Game_Root());
    EXPECT_FALSE(roots.HasMainCamera());
    SceneObject& own = SceneObject::Create("Camera_Game_Root");
    SceneObject& camera = SceneObject::Create("Camera_Game", &own.GetTransform());
    EXPECT_EQ(roots.Camera_Game(), &camera);
    EXPECT_TRUE(camera.ActiveSelf());

    // One without a camera gives way.
    engine::DestroyNow(&camera);
    const engine::Handle<SceneObject> broken = &own;
    ASSERT_NE(roots.MainCamera(), nullptr);
    EXPECT_FALSE(broken);
}

TEST_F(GlobalTest, ScriptsMayKeepTheWorldInViewButNotHidden) {
    EnterGame();
    ASSERT_TRUE(roots.Camera_Game()->ActiveSelf());
    const struct {
        const char* name;
        const char* answer;
        bool state;
        bool showsTitles;
    } cases[] = {
        {"refused", "Core.GameDataLoad.Data:SetBool(false)", false, true},
        {"covered", "Core.GameDataLoad.Data:SetBool(true)", false, false},
        {"no answer", "nil", true, false},
        {"shown all the same", "Core.GameDataLoad.Data:SetBool(false)", true, true},
        {"an error hides nothing", "error('as asked')", false, true},
        {"covered again", "Core.GameDataLoad.Data:SetBool(true)", false, false},
        {"an error shows it", "error('as asked')", true, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        OverrideQueries(std::string("function CheckCanSetWorldCameraState() return ") + c.answer +
                        " end");
        roots.SetWorldCameraState(c.state);
        EXPECT_EQ(UIRootManager::Instance().titleRoot().ActiveSelf(), c.showsTitles);
        RunFrames(2);
    }
    EXPECT_FALSE(UIRootManager::Instance().ScreenCapture().ActiveSelf());
    EXPECT_EQ(TakeErrors().size(), 2u);
}

}  // namespace
}  // namespace game
