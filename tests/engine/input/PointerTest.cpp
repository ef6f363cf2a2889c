/*
 * Posts touches and mouse input, runs frames and checks which handlers hear of it and in what
 * order. Handlers write to one shared list, heard, which tests clear once the part they don't care
 * about is over. Input posted by a test takes effect in the next Frame, which passes it to Input
 * and then to Pointers. Time moves on separately, through Pass, and matters where taps follow each
 * other closely.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/input/Pointers.h"
#include "engine/input/TapArea.h"
#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/system/Input.h"
#include "engine/system/Window.h"

namespace engine {
namespace {

using Events = std::vector<std::string>;
// Entries stand in the order of the calls, so comparing the whole list checks the sequence and
// also that nothing else was heard.
Events heard;

/// Notes what it hears, with the name of its object.
struct Button : Component, PointerHandler {
    void OnPointerDown(const PointerEvent&) override { Note("down"); }
    void OnPointerUp(const PointerEvent&) override { Note("up"); }
    void OnPointerClick(const PointerEvent&) override { Note("click"); }
    void OnPointerEnter(const PointerEvent&) override { Note("enter"); }
    void OnPointerExit(const PointerEvent&) override { Note("exit"); }
    void OnDrop(const PointerEvent&) override { Note("drop"); }
    // Two buttons on one object write the same line twice.
    void Note(const char* event) { heard.push_back(Owner().Name() + " " + event); }
};

// Sums up movement and wheel instead of noting each event, so the list in heard does not depend on
// how many moves a drag has.
struct List : Component, PointerHandler {
    void OnBeginDrag(const PointerEvent&) override { heard.push_back("list begins"); }
    void OnDrag(const PointerEvent& event) override { moved += event.delta; }
    void OnEndDrag(const PointerEvent&) override { heard.push_back("list ends"); }
    void OnScroll(const PointerEvent& event) override { wheel += event.wheel; }
    Vector2 moved{0};
    float wheel = 0;
};

// A plain rectangle as a target; handlers on the same object or further up get its events.
struct Area : PointerTarget {
    bool Contains(Vector2 point) const override { return area.Contains(point); }
    std::optional<Vector2> Middle() const override { return area.Center(); }
    int Order() const override { return order; }
    Rect area;
    int order = 0;
};

class Pointer : public testing::Test {
protected:
    void SetUp() override {
        // A fixed step makes the waiting in Pass independent of how fast the test runs.
        Time::Start(0.05f);
        heard.clear();
    }
    void TearDown() override {
        // Input outlives the test. A finger or button still held is let go and the frames deliver
        // that while the world still exists, so the next test starts with nothing pressed.
        Input::PostRelease();
        Frame();
        Frame();
        World::Quit();
        Time::Start();
    }

    static void Pass(float seconds) {
        // Runs whole frames until the time is used up, so it may wait up to one frame longer than
        // asked.
        for (; seconds > 0; seconds -= Time::UnscaledFrame()) Time::NextFrame();
    }
    static void Frame() {
        // Input has to take over what was posted before the pointers look at it.
        Input::NextFrame();
        Pointers::RunFrame();
    }
    static void Touch(TouchPhase phase, Vector2 position) {
        Input::PostTouch(0, phase, position);
        Frame();
    }
    static void Tap(Vector2 position) {
        // Press and release get a frame each, with no time passing in between.
        Touch(TouchPhase::Began, position);
        Touch(TouchPhase::Ended, position);
    }
    static SceneObject& Make(const char* name, Rect area, Transform* parent = nullptr) {
        SceneObject& object = SceneObject::Create(name, parent);
        object.Add<Area>().area = area;
        return object;
    }
};

TEST_F(Pointer, OnlyTheFrontmostAreaIsTapped) {
    const struct {
        const char* name;
        void (*arrange)(SceneObject& first, SceneObject& second);
        const char* tapped;
    } cases[] = {
        {"the later one", [](SceneObject&, SceneObject&) {}, "second"},
        {"the one moved behind its sibling",
         [](SceneObject& first, SceneObject&) { first.GetTransform().SetSiblingIndex(9); },
         "first"},
        {"a child before its parent",
         [](SceneObject& first, SceneObject& second) {
             first.GetTransform().SetParent(&second.GetTransform());
         },
         "first"},
        {"the higher order", [](SceneObject& first, SceneObject&) { first.Get<Area>()->order = 1; },
         "first"},
        {"one that is not hidden",
         [](SceneObject&, SceneObject& second) { second.SetActive(false); }, "first"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        SceneObject& root = SceneObject::Create("root");
        for (const char* name : {"first", "second"}) {
            // Both cover the same rectangle, so only the arrangement decides which one is hit.
            Make(name, {0, 0, 100, 100}, &root.GetTransform()).Add<Button>();
        }
        c.arrange(*SceneObject::Find("first"), *SceneObject::Find("second"));
        heard.clear();
        Tap({50, 50});
        const std::string name = c.tapped;
        EXPECT_EQ(heard, (Events{name + " enter", name + " down", name + " up", name + " click",
                                 name + " exit"}));
        EXPECT_EQ(PointerTarget::AllAt({50, 50}).front()->Owner().Name(), name);
        DestroyNow(&root);
        // Waits long enough that the next round's tap, at the same spot, is not taken for the
        // second half of a double tap on what has just been destroyed.
        Pass(1);
    }
}

TEST_F(Pointer, AnEventGoesToTheNearestObjectThatHandlesIt) {
    SceneObject& list = Make("list", {0, 0, 200, 200});
    List& scroll = list.Add<List>();
    Transform* rows = &list.GetTransform();
    SceneObject& button = Make("button", {0, 0, 100, 100}, rows);
    // Two handlers on one object both hear each event.
    button.Add<Button>();
    button.Add<Button>();
    // Has no handler, so its events climb to the button, while the pointer still counts as being
    // over the label itself.
    Make("label", {0, 0, 50, 50}, &button.GetTransform());
    Make("other", {0, 100, 100, 100}, rows).Add<Button>();

    Touch(TouchPhase::Began, {10, 10});
    EXPECT_EQ(heard, (Events{"button enter", "button enter", "button down", "button down"}));
    EXPECT_EQ(Pointers::Over(0)->Owner().Name(), "label");

    // A trembling finger still taps, and one that drags the list does not.
    heard.clear();
    // Five pixels are not enough for a drag.
    Touch(TouchPhase::Moved, {10, 15});
    EXPECT_EQ(heard, Events());
    Touch(TouchPhase::Moved, {10, 110});
    Touch(TouchPhase::Moved, {10, 120});
    // Counted from the last position before the drag began, 15, to 120: 95 with the first move and
    // 10 with the second. The five pixels of trembling are not made up for.
    EXPECT_EQ(scroll.moved, Vector2(0, 105));
    // Release over the button again, though without a click, since the finger has dragged the
    // list. The button hears a drop instead, and the list hears the end of the drag after that.
    Touch(TouchPhase::Ended, {10, 20});
    EXPECT_EQ(heard,
              (Events{"button exit", "button exit", "other enter", "list begins", "other exit",
                      "button enter", "button enter", "button up", "button up", "button drop",
                      "button drop", "list ends", "button exit", "button exit"}));
    EXPECT_EQ(Pointers::Over(0), nullptr);

    Input::PostMouse({10, 10});
    // The button does not handle the wheel, so the event goes on to the list.
    Input::PostWheel(2);
    Frame();
    EXPECT_EQ(scroll.wheel, 2);
}

TEST_F(Pointer, AFingerMayDriftAsFarOnASharpScreen) {
    const struct {
        int width, height;
        float tap, drag;  // how far it drifts
    } screens[] = {{1280, 720, 9, 11}, {2400, 1080, 14, 16}, {1080, 2400, 14, 16}};
    SceneObject& list = Make("list", {0, 0, 200, 200});
    list.Add<List>();
    Make("row", {0, 0, 200, 100}, &list.GetTransform()).Add<Button>();
    for (const auto& screen : screens) {
        SCOPED_TRACE(testing::Message() << screen.width << "x" << screen.height);
        Window::SetSize(screen.width, screen.height);
        for (const float drift : {screen.tap, screen.drag}) {
            heard.clear();
            Touch(TouchPhase::Began, {10, 10});
            Touch(TouchPhase::Moved, {10, 10 + drift});
            Touch(TouchPhase::Ended, {10, 10 + drift});
            // Comparing floats exactly is fine here, as drift is a plain copy of one of the two
            // values.
            const bool isTap = drift == screen.tap;
            EXPECT_EQ(std::ranges::count(heard, "row click"), isTap ? 1 : 0);
            EXPECT_EQ(std::ranges::count(heard, "list begins"), isTap ? 0 : 1);
        }
    }
}

TEST_F(Pointer, ACancelledTouchIsNotATap) {
    SceneObject& button = Make("button", {0, 0, 100, 100});
    button.Add<Button>();
    Touch(TouchPhase::Began, {10, 10});
    heard.clear();
    Input::PostRelease();
    Frame();
    // The press is ended with an up, but no click follows.
    EXPECT_EQ(heard, (Events{"button up", "button exit"}));
}

TEST_F(Pointer, APressEndsWithoutAClickWhenItsComponentGoesInactive) {
    const struct {
        const char* name;
        void (*hide)(SceneObject& window, Button& button);
    } cases[] = {
        {"its window hides", [](SceneObject& window, Button&) { window.SetActive(false); }},
        {"its window shows something else",
         [](SceneObject& window, Button&) {
             window.SetActive(false);
             window.SetActive(true);
         }},
        {"its window goes out of sight",
         [](SceneObject& window, Button&) { Pointers::LeaveAllBelow(window.GetTransform()); }},
        {"it is switched off", [](SceneObject&, Button& button) { button.SetEnabled(false); }},
        {"it is destroyed", [](SceneObject& window, Button&) { DestroyNow(&window); }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        SceneObject& window = SceneObject::Create("window");
        // In the last case the window is already gone by the end of the round, where the reference
        // would dangle.
        const Handle<SceneObject> handle = &window;
        auto& button = Make("button", {0, 0, 100, 100}, &window.GetTransform()).Add<Button>();
        Touch(TouchPhase::Began, {50, 50});
        heard.clear();
        c.hide(window, button);
        // Heard during the hiding itself, without a frame in between.
        EXPECT_EQ(heard, Events{"button up"});
        Touch(TouchPhase::Ended, {50, 50});
        // The finger's real release must not bring a second up, nor a click, even where the window
        // is back below the finger.
        EXPECT_EQ(std::ranges::count(heard, "button up"), 1);
        EXPECT_EQ(std::ranges::count(heard, "button click"), 0);
        DestroyNow(handle.get());
    }
}

TEST_F(Pointer, AListIsDraggedOnWhenTheRowUnderTheFingerGoes) {
    struct Row : Component, PointerHandler {
        void OnBeginDrag(const PointerEvent&) override { heard.push_back("row begins"); }
        void OnEndDrag(const PointerEvent&) override { heard.push_back("row ends"); }
    };
    void (*const ways[])(SceneObject&) = {[](SceneObject& row) { row.SetActive(false); },
                                          [](SceneObject& row) { DestroyNow(&row); }};
    for (const auto& takeAway : ways) {
        SceneObject& list = Make("list", {0, 0, 200, 200});
        List& scroll = list.Add<List>();
        SceneObject& row = Make("row", {0, 0, 100, 100}, &list.GetTransform());
        row.Add<Row>();
        heard.clear();
        Touch(TouchPhase::Began, {10, 10});
        // A move of 30 begins the drag on the row, which stands nearer to the finger than the
        // list.
        Touch(TouchPhase::Moved, {10, 40});
        takeAway(row);
        Touch(TouchPhase::Moved, {10, 60});
        // The list counts from where it takes over: 60 - 40 = 20. The 30 before belonged to the
        // row.
        EXPECT_EQ(scroll.moved, Vector2(0, 20));
        Touch(TouchPhase::Ended, {10, 60});
        // The row hears its end before the list hears a beginning, so the two drags never overlap.
        EXPECT_EQ(heard, (Events{"row begins", "row ends", "list begins", "list ends"}));
        DestroyNow(&list);
    }
}

TEST_F(Pointer, ADoubleTapDoesNotFallThroughWhatItsFirstHalfHasClosed) {
    const struct {
        const char* name;
        void (*close)(SceneObject& dialog);
        // Measured in Time and waited for through Pass. After a closing, 0.5 seconds are enough
        // for the chat to be tapped at the same spot.
        float seconds;  // from one tap to the next
        Vector2 second;
        const char* expected;
        // In "in a hurry" the last tap comes 3 * 0.2 = 0.6 seconds after the closing, but 0.2
        // after the tap before it. In "hammering" it comes 6 * 0.2 = 1.2 seconds after, and there
        // the chat is reached, so steady tapping cannot hold it off for good.
        int hasty = 0;  // further taps between the two
    } cases[] = {
        {"destroyed", [](SceneObject& dialog) { Destroy(&dialog); }, 0.15f, {55, 52}, ""},
        {"inactive", [](SceneObject& dialog) { dialog.SetActive(false); }, 0.15f, {55, 52}, ""},
        {"out of sight",
         [](SceneObject& dialog) { dialog.Get<Area>()->area = {}; },
         0.15f,
         {55, 52},
         ""},
        {"later", [](SceneObject& dialog) { dialog.SetActive(false); }, 0.5f, {55, 52}, "chat"},
        {"elsewhere",
         [](SceneObject& dialog) { dialog.SetActive(false); },
         0.15f,
         {400, 52},
         "chat"},
        {"still there", [](SceneObject&) {}, 0.15f, {55, 52}, "dialog"},
        {"in a hurry", [](SceneObject& dialog) { dialog.SetActive(false); }, 0.2f, {55, 52}, "", 2},
        {"hammering",
         [](SceneObject& dialog) { dialog.SetActive(false); },
         0.2f,
         {55, 52},
         "chat",
         5},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        std::string tapped;
        SceneObject& chat = SceneObject::Create("chat");
        // Lies behind the dialog, being made first, and reaches further to the right, which gives
        // "elsewhere" a spot where the dialog never was.
        chat.Add<TapArea>().area = {0, 0, 500, 100};
        chat.Get<TapArea>()->onTap = Action::Closure([&] { tapped = "chat"; });
        SceneObject& dialog = Make("dialog", {0, 0, 100, 100});
        dialog.Add<Button>();
        Tap({50, 50});
        c.close(dialog);
        // Destroy only marks the dialog, unlike DestroyNow; this carries it out before the next
        // tap.
        World::RunDestructions();
        heard.clear();
        Pass(c.seconds);
        for (int i = 0; i < c.hasty; ++i) {
            Tap(c.second);
            Pass(c.seconds);
        }

        Input::PostTouch(0, TouchPhase::Began, c.second);
        Frame();
        const bool isIgnored = *c.expected == '\0';
        EXPECT_EQ(Input::Touches().empty(), isIgnored);  // nor does the world behind all see it
        EXPECT_EQ(Input::MouseDown(0), !isIgnored);
        Touch(TouchPhase::Ended, c.second);
        // Anything heard by now came from the dialog's button, as the chat notes its taps in its
        // own closure.
        if (!heard.empty()) tapped = "dialog";
        EXPECT_EQ(tapped, c.expected);
        // Empties the world, so no chat of this round lies below the next dialog.
        World::Quit();
        Pass(1);
    }
}

TEST_F(Pointer, TheMousePointsAtNothingOutsideTheWindow) {
    Make("button", {0, 0, 100, 100}).Add<Button>();
    Input::PostMouse({50, 50});
    Frame();
    Input::PostMouseLeave();
    Frame();
    Frame();
    // Two frames after leaving, there is still just one exit.
    EXPECT_EQ(heard, (Events{"button enter", "button exit"}));
    EXPECT_EQ(Pointers::Over(0), nullptr);
    Input::PostMouse({50, 50});
    Frame();
    EXPECT_EQ(heard.back(), "button enter");
    // A drag goes on outside, and the window tells when it is over.
    Input::PostButton(0, true, {50, 50});
    Frame();
    heard.clear();
    Input::PostButton(0, false, {50, 50});
    Input::PostMouseLeave();
    // Release and leaving arrive in the same frame. The click still counts, since the button went
    // up before the mouse was gone.
    Frame();
    EXPECT_EQ(heard, (Events{"button up", "button click", "button exit"}));
}

TEST_F(Pointer, ARowThatGoesLeavesTheNextTapToItsList) {
    SceneObject& list = Make("list", {0, 0, 200, 200});
    SceneObject& row = Make("row", {0, 0, 200, 50}, &list.GetTransform());
    for (SceneObject* each : {&list, &row}) each->Add<Button>();
    Tap({50, 20});
    row.SetActive(false);
    heard.clear();
    // No time has passed since the row went, yet this tap counts: the list is the row's parent,
    // not something unrelated behind it.
    Tap({50, 20});
    EXPECT_EQ(heard, (Events{"list enter", "list down", "list up", "list click", "list exit"}));
}

TEST_F(Pointer, AnotherSizeOfTheWindowMovesNothing) {
    List& scroll = Make("list", {0, 0, 200, 200}).Add<List>();
    Touch(TouchPhase::Began, {10, 10});
    Touch(TouchPhase::Moved, {10, 40});
    Input::PostResize();
    // The jump of 100 after the resize adds nothing, it only sets the new starting point. The sum
    // is 30 from before and 5 from the last move.
    Touch(TouchPhase::Moved, {10, 140});  // the finger is where it was
    Touch(TouchPhase::Moved, {10, 145});
    EXPECT_EQ(scroll.moved, Vector2(0, 35));
}

TEST_F(Pointer, AHandlerMayDestroyItsOwnObject) {
    SceneObject& window = SceneObject::Create("window");
    TapArea& close = SceneObject::Create("close", &window.GetTransform()).Add<TapArea>();
    close.area = {0, 0, 100, 100};
    close.Owner().Add<Button>();  // hears of the click after the area
    const Handle<TapArea> handle = &close;
    // The closure keeps its own handle and a counter. The counter is read after onTap has been
    // cleared, so whoever calls the closure has to keep it alive until it returns.
    close.onTap = Action::Closure([handle, count = 1]() mutable {
        handle->onTap = nullptr;  // frees this closure, too
        DestroyNow(&handle->GetTransform().Root().Owner());
        heard.push_back("closed " + std::to_string(count));
    });
    Tap({50, 50});
    // The button on the same object would have been next to hear the click, but it went with the
    // window, so neither click nor exit is noted.
    EXPECT_EQ(heard, (Events{"close enter", "close down", "close up", "closed 1"}));
    EXPECT_EQ(SceneObject::Find("window"), nullptr);
    Tap({50, 50});
    // The second tap finds nothing to hit and adds no line.
    EXPECT_EQ(heard.size(), 4u);
}

TEST_F(Pointer, ScriptsSayWhatATapDoes) {
    SceneObject& original = SceneObject::CreateTemplate("bell");
    // Covers x from 10 to 15, so the tap at 9 misses and the one at 12 hits.
    original.Add<TapArea>().area = {10, 0, 5, 5};
    Instantiate(original);
    Lua lua;
    lua.ExposeClasses("Core");
    lua.Run(R"lua(
        rung, area = 0, Core.SceneObject.Find("bell(Clone)"):Get("TapArea")
        area.onTap = function() error("this one was replaced") end
        area.onTap = function() rung = rung + 1 end
    )lua",
            "test");
    Tap({9, 2});
    Tap({12, 2});
    // Takes the function away, so the third tap must leave the count at 1.
    lua.Run("area.onTap = nil", "test");
    Tap({12, 2});
    EXPECT_EQ(lua.Globals()->Get("rung"), ScriptNumber::Whole(1));
}

TEST_F(Pointer, WhatAHandlerSwitchesOffHearsNoPressAfterItsRelease) {
    struct Switch : Component, PointerHandler {
        void OnPointerDown(const PointerEvent&) override {
            Owner().Get<Button>()->SetEnabled(false);
        }
    };
    SceneObject& button = Make("button", {0, 0, 100, 100});
    // Added before the button, so it hears the press first and can switch the button off in the
    // middle of that event.
    button.Add<Switch>();
    button.Add<Button>();
    Tap({10, 10});
    // Switching off ends the press with an up. The down that was still on its way must not arrive
    // after it.
    EXPECT_EQ(heard, (Events{"button enter", "button up"}));
}

TEST_F(Pointer, WhatOneFingersReleaseDestroysHearsNothingOfTheOther) {
    struct Fragile : Component, PointerHandler {
        void OnPointerUp(const PointerEvent&) override {
            heard.emplace_back("up");
            // Goes while the events for the two fingers are still being sent. The up for the other
            // finger would reach a destroyed component.
            DestroyNow(this);
        }
        void OnDestroyed() override { heard.emplace_back("destroyed"); }
    };
    SceneObject& button = Make("button", {0, 0, 100, 100});
    button.Add<Fragile>();
    // Both fingers go down in the same frame, so hiding the button has two presses to end.
    for (const int finger : {0, 1}) Input::PostTouch(finger, TouchPhase::Began, {10, 10});
    Frame();
    button.SetActive(false);
    EXPECT_EQ(heard, (Events{"up", "destroyed"}));
}

TEST_F(Pointer, AFailingHandlerDoesNotKeepTheOthersFromTheirEvent) {
    struct Bad : Component, PointerHandler {
        void OnPointerClick(const PointerEvent&) override { throw std::runtime_error("no"); }
    };
    SceneObject& button = Make("button", {0, 0, 100, 100});
    // Comes first, so its exception is thrown before the button has had its turn.
    button.Add<Bad>();
    button.Add<Button>();
    LogCapture log;
    Tap({10, 10});
    // The fourth event, after enter, down and up. The exception ends up as a single entry in the
    // log.
    EXPECT_EQ(heard[3], "button click");
    EXPECT_EQ(log.Take().size(), 1u);
}

}  // namespace
}  // namespace engine
