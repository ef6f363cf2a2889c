/*
 * Posts touches, mouse, keys and text to Input and checks what the following frames show of them.
 * Input is one state shared by all tests, so a case runs on until a frame shows nothing and leaves
 * nothing held for the next. Events posted between two calls of NextFrame keep their order, and
 * one that would hide an earlier one waits for a later frame.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/system/Input.h"

namespace engine {
namespace {

/// What is seen of fingers, mouse and the key "A" in one frame.
std::string Seen() {
    // Indexed by the value of TouchPhase, so the order has to be that of the enum.
    constexpr const char* kPhases[] = {"began", "moved", "rests", "ended", "canceled"};
    std::string seen;
    for (const Touch& touch : Input::Touches()) {
        seen +=
            fmt::format("{} {} at {},{}; ", touch.finger, kPhases[static_cast<int>(touch.phase)],
                        touch.position.x, touch.position.y);
    }
    if (Input::MouseDown(0)) seen += "left down; ";
    if (Input::MouseUp(0)) seen += "left up; ";
    if (Input::MouseHeld(1)) seen += "right held; ";
    if (Input::KeyHeld("Left Ctrl")) seen += "with Ctrl: ";
    if (Input::KeyDown("A")) seen += "A down; ";
    if (Input::KeyUp("A")) seen += "A up; ";
    return seen + Input::Typed();
}

// Runs frames until one shows nothing, and keeps that empty one as the last entry, which proves
// that the input came to an end. It stops after nine frames, so a finger that stays down fails the
// comparison instead of hanging the test.
std::vector<std::string> SeenFrames() {
    std::vector<std::string> frames;
    do {
        Input::NextFrame();
        frames.push_back(Seen());
    } while (!frames.back().empty() && frames.size() < 9);
    return frames;
}

TEST(Input, SimultaneousInputIsNotLost) {
    using enum TouchPhase;
    const struct {
        const char* name;
        void (*post)();
        std::vector<std::string> frames;
    } cases[] = {
        {"a tap between two frames",
         [] {
             Input::PostTouch(0, Began, {10, 20});
             // A touch has one phase per frame, so the end waits for the second frame; otherwise
             // the beginning would be lost.
             Input::PostTouch(0, Ended, {10, 20});
         },
         {"0 began at 10,20; left down; ", "0 ended at 10,20; left up; ", ""}},
        {"a swipe between two frames keeps the place where it began",
         [] {
             Input::PostTouch(0, Began, {10, 20});
             // Gets no frame of its own, and must not shift the beginning either: the first frame
             // tells 10,20 and the second 90,90.
             Input::PostTouch(0, Moved, {50, 60});
             Input::PostTouch(0, Ended, {90, 90});
         },
         {"0 began at 10,20; left down; ", "0 ended at 90,90; left up; ", ""}},
        {"two taps between two frames",
         [] {
             for (int i = 0; i < 2; ++i) {
                 // Finger 1 does not press the left button, unlike finger 0 above.
                 Input::PostTouch(1, Began, {1, 1});
                 Input::PostTouch(1, Ended, {1, 1});
             }
         },
         {"1 began at 1,1; ", "1 ended at 1,1; ", "1 began at 1,1; ", "1 ended at 1,1; ", ""}},
        {"a click of the mouse is a tap",
         [] {
             Input::PostButton(0, true, {3, 4});
             Input::PostMouse({5, 6});
             Input::PostButton(0, false, {5, 6});
         },
         {"0 began at 3,4; left down; ", "0 ended at 5,6; left up; ", ""}},
        {"what was typed stays in order with the keys",
         [] {
             Input::PostKey("A", true);
             Input::PostKey("A", true);  // the key repeats while it is held
             Input::PostText("a");
             Input::PostKey("A", false);
             Input::PostText("b");
         },
         {"A down; a", "A up; b", ""}},
        {"a shortcut is over only after the frame that sees it",
         [] {
             Input::PostKey("Left Ctrl", true);
             Input::PostKey("A", true);
             Input::PostKey("Left Ctrl", false);
             // Ctrl went up before A did, yet the first frame must still find both down.
             Input::PostKey("A", false);
         },
         {"with Ctrl: A down; ", "A up; ", ""}},
        {"a lost focus lets go of everything",
         [] {
             Input::PostTouch(0, Began, {1, 2});
             Input::PostTouch(1, Began, {3, 4});
             Input::PostButton(1, true, {1, 2});
             Input::PostKey("A", true);
             Input::PostRelease();
             // The finger was already canceled by the release, so its late end must add no further
             // frame.
             Input::PostTouch(0, Ended, {1, 2});
         },
         {"0 began at 1,2; 1 began at 3,4; left down; right held; A down; ",
          "0 canceled at 1,2; 1 canceled at 3,4; left up; A up; ", ""}},
        {"a finger that is lifted as the focus goes was taken away by the system",
         [] {
             Input::PostTouch(1, Began, {1, 2});
             Input::PostTouch(1, Ended, {1, 2});
             // The end still waits for the second frame when the release comes, and turns into a
             // cancel there.
             Input::PostRelease();
         },
         {"1 began at 1,2; ", "1 canceled at 1,2; ", ""}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        c.post();
        EXPECT_EQ(SeenFrames(), c.frames);
    }
}

TEST(Input, FingerAndMouseMoveEachOther) {
    Input::PostMouse({10, 10});
    Input::NextFrame();
    EXPECT_TRUE(Input::MouseHovers());

    Input::PostTouch(0, TouchPhase::Began, {100, 100});
    Input::NextFrame();
    EXPECT_EQ(Input::MousePosition(), Vector2(100, 100));
    EXPECT_EQ(Input::MouseDelta(), Vector2(0)) << "a finger that comes down has not moved";
    EXPECT_TRUE(Input::MouseHeld(0));

    // Two moves within one frame add up: from 100,100 to 110,104 is a delta of 10,4. The finger
    // follows although the mouse was posted.
    Input::PostMouse({103, 104});
    Input::PostMouse({110, 104});
    Input::NextFrame();
    EXPECT_EQ(Input::Touches().at(0).delta, Vector2(10, 4));
    EXPECT_EQ(Input::MouseDelta(), Vector2(10, 4));

    Input::PostTouch(0, TouchPhase::Ended, {110, 104});
    // The first frame still shows the finger as ended, the second is free of it.
    Input::NextFrame();
    Input::NextFrame();
    EXPECT_FALSE(Input::MouseHovers());
    EXPECT_TRUE(Input::Touches().empty());
}

}  // namespace
}  // namespace engine
