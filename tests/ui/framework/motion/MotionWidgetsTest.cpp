#include <vector>

#include "engine/base/Time.h"
#include "tests/ui/framework/gallery/GalleryTest.h"
#include "ui/framework/motion/ExpChange.h"
#include "ui/framework/motion/ImageNum.h"
#include "ui/framework/motion/PlayFrameAnimation.h"
#include "ui/framework/motion/UIProgress.h"

namespace game {
namespace {

using engine::RectTransform;
using MotionWidgetsTest = GalleryTest;

TEST_F(MotionWidgetsTest, EachTweenKindArrivesAndCallsBack) {
    const struct {
        const char* kind;
        const char* component;  // that the object needs
        const char* info;
        const char* result;
        float expected;
    } cases[] = {
        {"ImageTween", "Image", "'color', Core.Color(0.25, 0, 0, 1)", "it.color.r", 0.25f},
        {"RawImageTween", "RawImage", "'color', Core.Color(1, 1, 1, 0.5)", "it.color.a", 0.5f},
        {"SpBarLightTween", "Image", "'Color', Core.Color(0, 0.5, 0, 1)", "it.color.g", 0.5f},
        {"LevelBtnLightTween", "Image", "'Size', 3, 'Color', Core.Color(0, 0, 0.5, 1)",
         "it.transform.localScale.y + it.color.b", 3.5f},
        {"SliderTween", "Slider", "'value', 0.75", "it.value", 0.75f},
        {"CanvasGroupTween", "CanvasGroup", "'alpha', 0.25", "it.alpha", 0.25f},
        {"CameraSizeTween", "Camera", "'Size', 9, 'Position', Core.Vector3(0, 2, 0)",
         "it.orthographicSize + it.transform.position.y", 11},
        {"TransformTween", "RectTransform", "'local', false, 'position', Core.Vector3(4, 0, 0)",
         "it.transform.position.x + it.transform.localScale.x", 5},
        {"RectTransformTween", "RectTransform",
         "'sizedelta', Core.Vector2(30, 5), 'scale', Core.Vector3(2, 2, 2)",
         "it.sizeDelta.x + it.transform.localScale.x", 32},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.kind);
        engine::SceneObject::Create("Moved", &Part("").GetTransform());
        RunScript(fmt::format(R"(it = Part("Moved"):Add("{}")
            Core.{}.Launch(it.gameObject, 0.1, 4):AddInfo({{{}}}):AddAction(function() Note("end") end))",
                              c.component, c.kind, c.info));
        RunSeconds(0.2f);
        EXPECT_NEAR(std::stof(Eval(c.result)), c.expected, 0.001);
        EXPECT_EQ(Heard(), "end;");
        EXPECT_EQ(Eval(fmt::format("Core.{}.HasTween()", c.kind)), "False");  // none is active
        RunScript("Core.SceneObject.DestroyNow(it.gameObject)");
    }

    RunScript("Core.TimeScaleTween.Launch(Part('Tweened'), 0.1):AddInfo {'Scale', 0.5}");
    RunSeconds(0.3f);
    EXPECT_EQ(engine::Time::Scale(), 0.5f);
}

TEST_F(MotionWidgetsTest, APathTakesItsFramesTimesAndEndsOnTheLastOne) {
    RunScript(
        R"(local function frame(name, seconds) return Core.FixedPathFrame(Part(name).transform, seconds) end
        Core.FixedPathTween.Launch(Part("Tweened"), 99)
            :AddInfo {"Frames", {frame("Movers/Flips", 7), frame("Movers/Breathes", 1), frame("Movers/Spins", 2.01)}})");
    engine::Time::SetScale(0);
    const auto x = [&](const char* path) { return MiddleOf(path).x; };
    RunFrames(90);
    EXPECT_NEAR(x("Tweened"), x("Movers/Breathes") + 95.0f / 4, 0.5);
    RunFrames(95);
    EXPECT_NEAR(x("Tweened"), x("Movers/Spins"), 0.01);
}

TEST_F(MotionWidgetsTest, AnExperienceBarWrapsOnceAndArrives) {
    const struct {
        float from, to;
        int cycle;
        bool wraps;
    } cases[] = {{0.2f, 0.8f, 0, false}, {0.5f, 0.2f, 0, true},  {0.2f, 0.8f, 1, true},
                 {0.4f, 0.4f, 1, true},  {0.3f, 0.3f, 0, false}, {0, 1, 0, false}};
    auto& bar = Get<ExpChange>("Experience/Fill");
    const auto width = [&] { return Get<RectTransform>("Experience/Fill").Size().x; };
    RunScript("Part('Experience/Fill'):Get('ExpChange').callFunc = function() Note('there') end");
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.from << " to " << c.to);
        bar.SetData(c.from, 352, /*isGradual=*/false, 0, 1);
        bar.SetData(c.to, 352, /*isGradual=*/true, c.cycle, 1);
        EXPECT_TRUE(Part("Experience/Fill/ExpHigh").ActiveSelf());
        bool hasWrapped = false;
        for (int frame = 0; frame < 20; ++frame) {
            const float before = width();
            RunFrames();
            hasWrapped = hasWrapped || width() < before - 1;
        }
        EXPECT_EQ(hasWrapped, c.wraps);
        EXPECT_FLOAT_EQ(width(), c.to * 352);
        EXPECT_FALSE(Part("Experience/Fill/ExpHigh").ActiveSelf());
        EXPECT_EQ(Heard(), "there;");
    }
}

TEST_F(MotionWidgetsTest, AProgressBarShowsItsValue) {
    EXPECT_EQ(TextOf("Progress/txtData"), "2.5/10");
    EXPECT_EQ(Get<RectTransform>("Progress/Bar/Image").Size().x, 88);
    auto& bar = Get<UIProgress>("Progress");
    bar.IsMaskType = true;
    bar.maxData = 3;
    bar.SetValue(2);
    EXPECT_NEAR(Get<RectTransform>("Progress/Bar").Size().x, 234.67, 0.01);
    bar.ShowPercent();
    EXPECT_EQ(bar.text(), "66%");
}

TEST_F(MotionWidgetsTest, AStretchedBarIsAsWideAsItsParentIsByNow) {
    engine::SceneObject& object = engine::SceneObject::Create("Progress");
    auto& rect = object.Add<RectTransform>();
    engine::SceneObject& bar = engine::SceneObject::Create("Bar", &object.GetTransform());
    engine::SceneObject& image = engine::SceneObject::Create("Image", &bar.GetTransform());
    for (engine::SceneObject* part : {&bar, &image}) {
        auto& stretched = part->Add<RectTransform>();
        stretched.SetAnchorMin({0, 0});
        stretched.SetAnchorMax({1, 1});
        stretched.SetSizeDelta({0, 0});
    }
    engine::SceneObject::Create("txtData", &object.GetTransform()).Add<engine::Label>();
    auto& progress = object.Add<UIProgress>();
    progress.maxData = 4;
    progress.SetValue(1);
    for (const float width : {400.0f, 800.0f}) {
        rect.SetSize({width, 20});
        RunFrames();
        EXPECT_EQ(bar.Get<RectTransform>()->Size(), engine::Vector2(width, 20));
        EXPECT_EQ(image.Get<RectTransform>()->Size(), engine::Vector2(width / 4, 20));
        image.GetOrAdd<ExpChange>().SetData(0.5f, width, /*isGradual=*/false, 0, 1);
        EXPECT_EQ(image.Get<RectTransform>()->Size(), engine::Vector2(width / 2, 20));
    }
}

TEST_F(MotionWidgetsTest, NumbersAreAlignedInTheirRectangle) {
    EXPECT_EQ(Get<ImageNum>("Numbers/Middle").width(), 5 * 26 - 4 * 3);
    const float middle = MiddleOf("Numbers").x;
    EXPECT_NEAR(MiddleOf("Numbers/Left/Content/num_a_0").x, middle - 165 + 13, 0.01);
    EXPECT_NEAR(MiddleOf("Numbers/Middle/Content/num_a_~").x, middle, 0.01);
    EXPECT_NEAR(MiddleOf("Numbers/Right/Content/num_a_7").x, middle + 165 - 13, 0.01);
    EXPECT_EQ(ImageNum::ParseCount("<vip>3<万"), 4);
    EXPECT_EQ(ImageNum::ParseChar("<vip>3<万", 0), "vip");
}

TEST_F(MotionWidgetsTest, AFlyingNumberFollowsThenDriftsThenGoes) {
    RunScript("Fly(Core.FontType.Critical, '1234', math.pi / 2)");  // it waits 0.6 s
    const engine::Handle number(&Part("Flying/Number").GetTransform());
    const engine::Vector3 start = number->LocalPosition();
    EXPECT_NEAR(start.x, 640, 1);
    RunFrames(2);
    EXPECT_EQ(number->Owner().GetInChildren<engine::Label>()->Content(), "1234");

    Part("Target").GetTransform().Translate({1, 0, 0}, /*alongOwnAxes=*/false);
    RunSeconds(0.3f);
    const engine::Vector3 followed = number->LocalPosition();
    EXPECT_GT(std::abs(followed.x - start.x), 10);

    engine::DestroyNow(&Part("Target"));
    RunSeconds(0.5f);
    EXPECT_NEAR(number->LocalPosition().x, followed.x, 0.01);
    EXPECT_GT(number->LocalPosition().y, followed.y + 25);
    EXPECT_TRUE(RunUntil([&] { return !number; }, 1));
}

TEST_F(MotionWidgetsTest, WidgetsMoveByThemselves) {
    const auto frameShown = [&] { return Get<engine::Image>("Movers/Flips").GetSprite()->Name(); };
    const auto tick = [] { return static_cast<int>(engine::Time::Real() * 10) % 8; };
    const float angle = Part("Movers/Spins").GetTransform().LocalEulerDegrees().z;
    std::vector<float> scales, heights;
    for (int frame = 0; frame < 6 * kFramesPerSecond; ++frame) {
        const bool isInverse = frame >= 100;
        if (isInverse) Get<PlayFrameAnimation>("Movers/Flips").PlayMode = PLAYMODE::INVERSE;
        RunFrames();
        ASSERT_EQ(frameShown(), "xulie_1_" + std::to_string(isInverse ? 7 - tick() : tick()));
        scales.push_back(ScaleOf("Movers/Breathes"));
        heights.push_back(Get<RectTransform>("Movers/Holder/Bobs").AnchoredPosition().y);
    }
    EXPECT_FLOAT_EQ(std::ranges::min(scales), 0.9f);
    EXPECT_FLOAT_EQ(std::ranges::max(scales), 1.1f);
    EXPECT_NEAR(std::ranges::min(heights), -2.1, 0.11);
    EXPECT_NEAR(std::ranges::max(heights), 2.1, 0.11);
    EXPECT_NEAR(std::abs(Part("Movers/Spins").GetTransform().LocalEulerDegrees().z - angle), 180,
                0.1);

    EXPECT_FALSE(Part("Movers/Leaves").ActiveSelf());
    Part("Movers/Leaves").SetActive(true);
    RunSeconds(4.9f);
    EXPECT_TRUE(Part("Movers/Leaves").ActiveSelf());
}

}  // namespace
}  // namespace game
