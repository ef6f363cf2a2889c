/*
 * Tests that widgets built from JSON text, handled by scripts or drawn from a packed picture act
 * and look as described. The fixture parses one window template, and the tests place copies of it
 * under the canvas. They then run a frame and compare pixels, or tap and read the brightness that
 * the button's stored call has changed.
 */
#include "engine/Bindings.h"
#include "engine/asset/Bundle.h"
#include "engine/asset/Template.h"
#include "engine/lua/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/InputField.h"
#include "tests/engine/asset/Pack.h"
#include "tests/engine/ui/WidgetTest.h"

namespace engine {
namespace {

struct Lamp : Component {
    // Adds instead of storing, so that a call which arrives twice shows as 10 and not as 5.
    void Set(int value) { brightness += value; }
    int brightness = 0;
};

/// A window with a button that stands 10 units inside its upper right corner.
constexpr std::string_view kWindow = R"({
    "name": "Window",
    "components": [
        {"class": "RectTransform", "sizeDelta": [100, 80]},
        {"class": "Lamp"}
    ],
    "children": [{
        "name": "Switch",
        "components": [
            {"class": "RectTransform", "anchorMin": [1, 1], "anchorMax": [1, 1], "pivot": [1, 1],
             "anchoredPosition": [-10, -10], "sizeDelta": [20, 20]},
            {"class": "Image", "color": [1, 0, 0, 1]},
            {"class": "Button", "onClick": [
                {"target": {"$object": "", "$component": "Lamp"}, "method": "Set", "argument": 5}]}
        ]
    }]
})";

class WidgetTemplate : public WidgetTest {
protected:
    // The classes and Lamp's method are described before the parsing, because the template refers
    // to them by name alone.
    WidgetTemplate() {
        DescribeEngine();
        Describe<Lamp>("Lamp").Method<&Lamp::Set>("Set");
        window = ParseTemplate(kWindow, "Window");
    }
    Handle<SceneObject> window;
};

TEST_F(WidgetTemplate, EachCopyHasItsOwnCalls) {
    SceneObject& first = Instantiate(*window, &canvas->GetTransform());
    auto& button = *first.GetTransform().FindChild("Switch")->Owner().Get<Button>();
    int heard = 0;
    // This closure belongs to the one button. The copy made next takes over the template's call,
    // aimed at its own Lamp, but not this listener.
    button.onClick.Add(Action::Closure([&heard] { ++heard; }));
    SceneObject& second = Instantiate(first, &canvas->GetTransform());
    // Both copies start in the same place: the window covers x 50 to 150 and y 10 to 90, which
    // puts the switch's middle at (130, 70). The shift brings the second one to (90, 70), so each
    // can be tapped alone.
    second.GetTransform().Translate({-40, 0, 0});
    Engine::RunFrame();
    EXPECT_EQ(Pixel(130, 70), (Color{1, 0, 0, 1}));
    EXPECT_EQ(Pixel(90, 70), (Color{1, 0, 0, 1}));

    Tap({90, 70});
    EXPECT_EQ(first.Get<Lamp>()->brightness, 0);
    EXPECT_EQ(second.Get<Lamp>()->brightness, 5);
    EXPECT_EQ(heard, 0);
    Tap({130, 70});
    EXPECT_EQ(first.Get<Lamp>()->brightness, 5);
    EXPECT_EQ(heard, 1);
}

TEST_F(WidgetTemplate, AFieldBeginsWithItsTextAndTellsNobody) {
    SceneObject* field = ParseTemplate(R"({"components": [
        {"class": "Lamp"},
        {"class": "InputField", "multiLine": true, "text": "7\n8", "onChanged": [
            {"target": {"$object": "", "$component": "Lamp"}, "method": "Set", "argument": 5}]}
    ]})",
                                       "Field");
    SceneObject& first = Instantiate(*field, &canvas->GetTransform());
    SceneObject& second = Instantiate(first, &canvas->GetTransform());
    // Had making a copy announced the starting text, its Lamp would already hold 5 here.
    for (const SceneObject* copy : {&first, &second}) {
        EXPECT_EQ(copy->Get<InputField>()->Content(), "7\n8");
        EXPECT_EQ(copy->Get<Lamp>()->brightness, 0);
    }
    // Proves that the call is connected, so the zeros above mean silence and not a missing link.
    second.Get<InputField>()->SetContent("9");
    EXPECT_EQ(second.Get<Lamp>()->brightness, 5);
}

TEST_F(WidgetTemplate, ScriptsUseWidgets) {
    Instantiate(*window, &canvas->GetTransform()).SetName("Window");
    Lua lua;
    lua.ExposeClasses("Core");
    // The listener is added twice and removed once, so one press must count 1; a removal that took
    // both would leave 0.
    lua.Run(R"(
        local ui = Core
        local switch = ui.SceneObject.Find("Window/Switch")
        clicks = 0
        local function count() clicks = clicks + 1 end
        local button = switch:Get("Button")
        button:AddListener(count)
        button:AddListener(count)
        button:RemoveListener(count)
        button:Press()
        local rect = switch:Get("RectTransform")
        rect.size = ui.Vector2(30, 40)
        rect.anchoredPosition = ui.Vector2(0, 0)
        switch:Get("Image").color = ui.Color(0, 1, 0, 1)
        assert(clicks == 1)
    )",
            "test");
    Engine::RunFrame();
    // The switch's upper right corner now lies on the window's at (150, 90), so it covers x 120 to
    // 150 and y 50 to 90. The two pixels are just inside opposite corners.
    EXPECT_EQ(Pixel(149, 89), (Color{0, 1, 0, 1}));
    EXPECT_EQ(Pixel(121, 51), (Color{0, 1, 0, 1}));
}

// The sprite's rectangle counts from the top of the picture, but AddBox from the bottom: the red
// box spans y 60 to 90 of 100, which is 10 to 40 from the top.
TEST_F(WidgetTemplate, SpritesArePartsOfAPackedPicture) {
    const TemporaryFolder folder;
    folder.Write("source/InternalRes/Common.velt3d/common.sprites.json",
                 R"({"texture": "InternalRes/Common/sheet", "sprites": {
                     "button": {"at": [20, 10, 40, 30], "border": [4, 3, 2, 1], "density": 2},
                     "rest": {"at": [100, 50, 100, 50]}}})");
    // A picture with one red part.
    AddBox("red", {40, 75}, {40, 30}, {1, 0, 0, 1});
    Engine::RunFrame();
    Window::SaveScreenshot(folder / "source/InternalRes/Common.velt3d/sheet.png");
    DestroyNow(SceneObject::Find("red"));
    EXPECT_EQ(Pack(folder), "packed 1 of 1 files\n");

    Bundle* bundle = Bundle::OpenFile(folder / "out/InternalRes/Common.velt3d");
    auto* sprite = bundle->Load<Sprite>("button");
    ASSERT_NE(sprite, nullptr);
    EXPECT_EQ(sprite->Name(), "button");
    // 40 x 30 pixels at a density of 2 make 20 x 15 units.
    EXPECT_EQ(sprite->Size(), Vector2(20, 15));
    EXPECT_EQ(sprite->border, Vector4(4, 3, 2, 1));
    AddBox("button", {100, 50}, {200, 100}).SetSprite(sprite);
    Engine::RunFrame();
    // Both points lie outside the red box of the source picture, so they are red only if the
    // sprite shows its part and not the whole sheet.
    for (const Vector2 corner : {Vector2(2, 2), Vector2(197, 97)}) {
        EXPECT_EQ(Pixel(ToInt(corner.x), ToInt(corner.y)), (Color{1, 0, 0, 1}));
    }
    bundle->Unload(true);
}

}  // namespace
}  // namespace engine
