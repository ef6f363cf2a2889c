#include "engine/input/Pointers.h"
#include "engine/lua/Describe.h"
#include "engine/play/PlayScript.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerFilter.h"
#include "engine/ui/controls/Button.h"
#include "tests/TemporaryFolder.h"
#include "tests/engine/text/SampleFont.h"
#include "tests/engine/ui/WidgetTest.h"

namespace engine {
namespace {

using Events = std::vector<std::string>;

/// Hears calls that templates bind.
struct Panel : Component {
    void PressNum(int number) { heard.push_back("number " + std::to_string(number)); }
    void Close() { DestroyNow(&Owner()); }
    static inline Events heard;
};

class ButtonTest : public WidgetTest {
protected:
    ButtonTest() {
        Describe<Panel>("TestPanel")
            .Method<&Panel::PressNum>("PressNum")
            .Method<&Panel::Close>("Close");
        Panel::heard.clear();
    }
    Button& AddButton(const char* name, Vector2 middle, Vector2 size) {
        return AddBox(name, middle, size).Owner().Add<Button>();
    }
    static void Hear(Button& button, const char* text) {
        button.onClick.Add(Action::Closure([text] { Panel::heard.emplace_back(text); }));
    }
};

TEST_F(ButtonTest, AClickRunsTheBoundCallsAndThenTheListeners) {
    auto& panel = canvas->Owner().Add<Panel>();
    Button& button = AddButton("button", {50, 50}, {40, 40});
    button.onClick.bound = {{&panel, "PressNum", 7}};
    Hear(button, "listener");
    Tap({50, 50});
    EXPECT_EQ(Panel::heard, (Events{"number 7", "listener"}));
    EXPECT_EQ(Control::Selected(), &button);

    button.onClick.RemoveAll();
    Tap({50, 50});
    EXPECT_EQ(Panel::heard.size(), 3);
    Tap({150, 50});
    EXPECT_EQ(Control::Selected(), nullptr);

    // One that is greyed swallows the tap, one in a group as well; a disabled component lets it go.
    Button& below = AddButton("below", {50, 50}, {60, 60});
    Hear(below, "below");
    button.GetTransform().SetParent(&below.GetTransform());
    button.SetInteractable(false);
    Tap({50, 50});
    button.SetInteractable(true);
    auto& group = button.Owner().Add<CanvasGroup>();
    group.interactable = false;
    Tap({50, 50});
    EXPECT_EQ(Panel::heard.size(), 3);
    button.SetEnabled(false);
    Tap({50, 50});
    EXPECT_EQ(Panel::heard.back(), "below");
}

TEST_F(ButtonTest, AButtonMayDestroyItsWindow) {
    Image& window = AddBox("window", {100, 50}, {100, 100});
    auto& panel = window.Owner().Add<Panel>();
    Image& face = Add<Image>("close", window.GetTransform(), {50, 50}, {20, 20});
    auto& close = face.Owner().Add<Button>();
    close.onClick.bound = {{&panel, "Close", {}}, {&panel, "PressNum", 1}};
    Hear(close, "after");
    Tap({100, 50});
    EXPECT_EQ(SceneObject::Find("window"), nullptr);
    EXPECT_EQ(Panel::heard, Events{"after"});
    EXPECT_EQ(Pointers::Over(0), nullptr);
    EXPECT_EQ(Control::Selected(), nullptr);
}

TEST_F(ButtonTest, InvisibleWidgetsCannotBeTapped) {
    struct Hole : Component, PointerFilter {
        bool LetsThrough(Vector2 point) const override { return point.x > 50; }
    };
    Button& button = AddButton("button", {50, 50}, {40, 40});
    Hear(button, "click");
    const auto taps = [&] {
        Panel::heard.clear();
        Tap({45, 50});
        return Panel::heard.size();
    };
    EXPECT_EQ(taps(), 1);
    button.GetTransform().SetLocalScale({0, 1, 0});
    EXPECT_EQ(button.Owner().Get<Image>()->Middle(), std::nullopt);
    EXPECT_EQ(taps(), 0);
    button.GetTransform().SetLocalScale({-1, 1, 1});
    EXPECT_EQ(taps(), 1);
    auto& hole = button.Owner().Add<Hole>();
    EXPECT_EQ(taps(), 0);
    hole.SetEnabled(false);
    EXPECT_EQ(taps(), 1);

    // A part that is sorted on its own needs a receiver.
    auto& own = button.Owner().Add<Canvas>();
    own.overrideSorting = true;
    EXPECT_EQ(taps(), 0);
    button.Owner().Add<PointerReceiver>();
    EXPECT_EQ(taps(), 1);
    // Of two, pointers hit the one that is drawn in front.
    AddBox("cover", {50, 50}, {40, 40});
    EXPECT_EQ(taps(), 0);
    own.sortingOrder = 1;
    EXPECT_EQ(taps(), 1);
}

TEST_F(ButtonTest, PlayScriptsTapByPath) {
    Font::SetDefault(&LoadSampleFont());
    Image& window = AddBox("Window", {100, 50}, {100, 100});
    auto& port = Add<Mask>("Port", window.GetTransform(), {50, 50}, {100, 60});
    for (const char* name : {"Seen", "Cut"}) {
        Image& face =
            Add<Image>(name, port.GetTransform(), {50, name[0] == 'S' ? 30 : 90}, {40, 20});
        Hear(face.Owner().Add<Button>(), name);
        Add<Label>("Text", face.GetTransform(), {20, 10}, {40, 20}).SetContent("Go");
    }
    const TemporaryFolder folder;
    folder.Write("play.lua", R"(
        tap("Canvas/Window/Port/Seen")
        log(find("Window/Port/Seen/Text").text)
        log(find("Window/Port/Cut").active, find("Window/Port/Cut").x)
        tap("Window/Port/Cut")
    )");
    PlayScript::Start(folder / "play.lua");
    testing::internal::CaptureStdout();
    EXPECT_EQ(Engine::Run(), 1);
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "Go\ntrue\n");
    EXPECT_EQ(Panel::heard, Events{"Seen"});
    const std::vector<std::string> lines = log.Take();
    ASSERT_FALSE(lines.empty());
    EXPECT_NE(lines.front().find("cannot tap Window/Port/Cut"), std::string::npos);
}

}  // namespace
}  // namespace engine
