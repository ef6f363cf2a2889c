/*
 * Drives the whole engine and checks what its frames promise: the order of the steps, an end with
 * the first exit code, no allocation while idle, no drawing while minimized, and pictures without
 * a display. Callbacks append their names to one shared list, which a test clears before the
 * frames it measures. The engine is global too, so each test stops it at the end.
 */
#include <SDL.h>
#include <SDL_image.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "engine/Engine.h"
#include "engine/base/Lockstep.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/input/TapArea.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/system/Input.h"
#include "engine/system/Window.h"
#include "tests/engine/Allocations.h"

namespace engine {
namespace {

std::vector<std::string> steps;
void Note(const char* step) { steps.emplace_back(step); }

struct Everything : Component {
    void OnStarted() override { Note("start"); }
    void OnFixedStep() override { Note("fixed step"); }
    void OnFrame() override { Note("frame"); }
    void OnLateFrame() override { Note("late frame"); }
    void OnDestroyed() override { Note("destroyed"); }

    Routine Run() {
        co_await Wait::NextFrame();
        Note("routine");
        co_await Wait::EndOfFrame();
        Note("end of frame");
    }
};

TEST(Engine, AFrameRunsInItsFixedOrder) {
    // The clock advances by exactly one fixed step per frame, so "fixed step" appears once in the
    // list.
    Time::Start(Time::FixedStep());
    SceneObject& object = SceneObject::Create();
    TapArea& area = object.Add<TapArea>();
    area.area = {0, 0, 9, 9};
    area.onTap = Action::Closure([] { Note("tap"); });
    // A tap needs a beginning and an end. The beginning is dealt with in a frame of its own, so
    // that the measured frame sees the end and reports the tap.
    Input::PostTouch(0, TouchPhase::Began, {1, 1});
    Engine::RunFrame();

    struct Beside : Lockstep {
        // Answers false the first time and true from then on, and leaves its note just once. The
        // frame has to wait for it, which is why its note comes first.
        bool Settle() override {
            if (!settled) Note("beside the frame");
            return std::exchange(settled, true);
        }
        bool settled = false;
    } beside;
    Everything& all = object.Add<Everything>();
    all.StartRoutine(all.Run());
    using Step = Engine::Step;
    Engine::AddStep(Step::Layout, Action::Closure([] { Note("layout"); }));
    // An exception in one step is logged and doesn't stop the frame: the next step of the same
    // kind still runs.
    Engine::AddStep(Step::Animation, Action::Closure([] { throw std::runtime_error("broken"); }));
    Engine::AddStep(Step::Animation, Action::Closure([] { Note("animation"); }));
    Engine::AddStep(Step::Input, Action::Closure([] { Note("input"); }));
    Input::PostTouch(0, TouchPhase::Ended, {1, 1});
    // Destruction is put off to the end of the frame, so the object still goes through every stage
    // before "destroyed".
    Destroy(&object);
    steps.clear();
    LogCapture log;
    Engine::RunFrame();
    EXPECT_EQ(steps,
              (std::vector<std::string>{"beside the frame", "input", "tap", "start", "fixed step",
                                        "frame", "routine", "animation", "late frame", "layout",
                                        "end of frame", "destroyed"}));
    EXPECT_EQ(log.Take(), std::vector<std::string>{"broken"});
    Engine::Stop();
}

TEST(Engine, RunsUntilSomebodyQuits) {
    struct Last : Component {
        void OnFrame() override {
            if (++frames == 3) {
                Engine::Quit(2);
                // Comes too late: the first code stands, and Run() returns 2.
                Engine::Quit(1);
            }
        }
        void OnQuit() override { Note("quit"); }
        void OnDestroyed() override { Note("destroyed"); }
        int frames = 0;
    };
    Last& last = SceneObject::Create().Add<Last>();
    steps.clear();
    EXPECT_EQ(Engine::Run(), 2);
    EXPECT_EQ(last.frames, 3);
    Engine::Stop();
    // Whoever is still in the scene hears of the quitting before it is destroyed, and no object
    // outlives Stop().
    EXPECT_EQ(steps, (std::vector<std::string>{"quit", "destroyed"}));
    EXPECT_EQ(World::ObjectCount(), 0);
}

TEST(Engine, AQuietFrameAllocatesNothing) {
    struct Idle : Component {
        void OnFrame() override { ++frames; }
        Routine Wait() {
            // The method's own name hides the type Wait here, hence the full name.
            for (;;) co_await engine::Wait::NextFrame();
        }
        int frames = 0;
    };
    SceneObject& object = SceneObject::Create();
    object.Add<TapArea>().area = {0, 0, 9, 9};
    Idle& idle = object.Add<Idle>();
    idle.StartRoutine(idle.Wait());
    Input::PostMouse({1, 1});
    Input::PostKey("A", true);
    // The first frames may still allocate, for starting the component and for first use. The count
    // begins after them, and 3 + 100 frames make the 103 below.
    for (int i = 0; i < 3; ++i) Engine::RunFrame();

    const int before = Allocations();
    for (int i = 0; i < 100; ++i) Engine::RunFrame();
    EXPECT_EQ(Allocations(), before);
    EXPECT_EQ(idle.frames, 103);
    // Lets go of the key and the mouse, so that nothing stays pressed for the tests that follow.
    Input::PostRelease();
    Engine::RunFrame();
    Engine::Stop();
}

TEST(Engine, AMinimizedWindowIsNotDrawn) {
    Window::Open({.width = 64, .height = 64, .offscreen = true});
    Engine::AddStep(Engine::Step::Draw, Action::Closure([] { Note("draw"); }));
    for (const auto change : {SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_RESTORED}) {
        // Takes away events that are already waiting, so that the one pushed next decides the
        // window's state.
        Window::PollEvents();
        // Built by hand as if the system had sent it, with the id of the current window so that it
        // counts for that one.
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT,
                                   .windowID = SDL_GetWindowID(SDL_GL_GetCurrentWindow()),
                                   .event = static_cast<Uint8>(change)}};
        SDL_PushEvent(&event);
        steps.clear();
        Engine::RunFrame();
        EXPECT_EQ(steps.empty(), change == SDL_WINDOWEVENT_MINIMIZED);
    }
    Engine::Stop();
}

TEST(Engine, DrawsWithoutADisplay) {
    const std::filesystem::path folder = testing::TempDir() + "/engine_test";
    // Removes what an earlier run has left, so the picture that is read below must come from this
    // one.
    std::filesystem::remove_all(folder);
    // With a limit of two frames, Run() ends by itself and returns 0.
    Engine::Start({.title = "test",
                   .dataFolder = folder / "data",
                   .packageFolder = {},
                   .fixedClock = true,
                   .frames = 2,
                   .width = 40,
                   .height = 30,
                   .offscreen = true,
                   .playFile = {},
                   .shotsFolder = {}});
    EXPECT_TRUE(std::filesystem::is_directory(folder / "data"));
    const std::string file = folder / "picture.png";
    // The first frame asks for a new size and the second saves the picture. It must measure 64 by
    // 48, not the 40 by 30 of the start.
    Engine::AddStep(Engine::Step::Draw, Action::Closure([&] {
                        if (Time::FrameCount() == 1)
                            Window::SetSize(64, 48);
                        else
                            Window::SaveScreenshot(file);
                    }));
    EXPECT_EQ(Engine::Run(), 0);
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> picture(IMG_Load(file.c_str()),
                                                                           &SDL_FreeSurface);
    ASSERT_NE(picture, nullptr);
    EXPECT_EQ(picture->w, 64);
    EXPECT_EQ(picture->h, 48);
    Engine::Stop();
    EXPECT_FALSE(Window::IsOpen());
    // Leaves a steady clock of 1/64 s per frame to the tests that run after this one.
    Time::Start(1.0f / 64);
}

}  // namespace
}  // namespace engine
