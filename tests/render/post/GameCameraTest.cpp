#include "data/settings/SystemSetting.h"
#include "engine/post/PostProcessing.h"
#include "render/post/CameraCapture.h"
#include "render/post/FastSwitchRadialBlur.h"
#include "render/post/RadialBlur.h"
#include "session/Global.h"
#include "tests/render/TownTest.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {
namespace {

class GameCamera : public TownTest {
protected:
    GameCamera() : TownTest(160, 96) {}
};

TEST_F(GameCamera, ASecondShowRestartsTheRadialBlursTime) {
    RadialBlur& blur = *Global::Instance().MotionBlur();
    EXPECT_FALSE(blur.Enabled());
    blur.Show(0.5f);
    RunSeconds(0.3f);
    blur.Show(1);
    RunSeconds(0.9f);
    EXPECT_TRUE(blur.Enabled());
    RunSeconds(0.2f);
    EXPECT_FALSE(blur.Enabled());
    EXPECT_EQ(blur.DelayTaskID, -1);
}

TEST_F(GameCamera, TheSwitchBlurShowsTheOldSceneInTheLoadingWindow) {
    FastSwitchRadialBlur& blur = *Global::Instance().SwitchRadialBlur();
    engine::Transform& layer = UIRootManager::Instance().LoadUI().GetTransform();
    while (layer.ChildCount() > 0) engine::DestroyNow(&layer.Child(0)->Owner());
    blur.Show(10);
    RunFrames();
    EXPECT_FALSE(blur.Enabled()) << "there is no loading window";

    auto& picture =
        engine::SceneObject::Create("LoadWindowUI(Clone)", &layer).Add<engine::RawImage>();
    blur.Show(10);
    RunFrames();
    auto& shown = dynamic_cast<engine::RenderTexture&>(*picture.GetTexture());
    shown.ReadBack();
    const engine::Color before = shown.GetPixel(80, 48);
    Eye().cullingMask = 0;  // the old scene goes
    Eye().clearFlags = engine::ClearFlags::SolidColor;
    Eye().backgroundColor = {1, 0, 1, 1};
    RunSeconds(1.1f);
    shown.ReadBack();
    EXPECT_LT(engine::Difference(shown.GetPixel(80, 48), before), 0.1f);
    EXPECT_EQ(blur.lastSampleDist, 2);
    blur.Hide();
    EXPECT_EQ(picture.GetTexture(), nullptr);
}

TEST_F(GameCamera, BehindAWindowTheWorldStopsBelowHighQuality) {
    UIRootManager& root = UIRootManager::Instance();
    for (const int performance : {1, 5}) {
        SCOPED_TRACE(performance);
        SystemSetting::SetSystemPerformance(performance);
        EXPECT_EQ(Eye().Owner().Get<engine::PostProcessing>()->Enabled(), performance == 5);
        Global::Instance().SetWorldCameraState(true);  // as from one window to the next
        Global::Instance().SetWorldCameraState(false);
        RunSeconds(0.6f);
        EXPECT_EQ(Eye().IsActive(), performance == 5);
        EXPECT_TRUE(root.ScreenCapture().ActiveSelf());
        auto& still = dynamic_cast<engine::RenderTexture&>(*root.CaptureImage()->GetTexture());
        still.ReadBack();
        EXPECT_EQ(still.Width(), 10);
        EXPECT_GT(still.GetPixel(1, 1).g, 0.3f) << "the grass";

        engine::Window::LoseContext();
        RunFrames(3);
        EXPECT_EQ(Eye().IsActive(), performance == 5);
        still.ReadBack();
        EXPECT_GT(still.GetPixel(1, 1).g, 0.3f) << "taken again";

        Global::Instance().SetWorldCameraState(true);
        RunFrames(2);
        EXPECT_TRUE(Eye().IsActive());
        EXPECT_FALSE(root.ScreenCapture().ActiveSelf());
    }
}

}  // namespace
}  // namespace game
