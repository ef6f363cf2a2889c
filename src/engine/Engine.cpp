#include "engine/Engine.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cstddef>
#include <optional>
#include <thread>
#include <utility>
#include <vector>

#include "engine/anim/Animated.h"
#include "engine/asset/Asset.h"
#include "engine/base/Background.h"
#include "engine/base/Lockstep.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/draw/Quality.h"
#include "engine/draw/frame/Drawing.h"
#include "engine/input/Pointers.h"
#include "engine/physics/Physics.h"
#include "engine/play/PlayScript.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"
#include "engine/sound/SoundDevice.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/Input.h"
#include "engine/system/Preferences.h"
#include "engine/system/WebRequest.h"
#include "engine/system/Window.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Control.h"

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;

constexpr float kFixedFrame = 1.0f / 60;
constexpr double kMinimizedFrameRate = 20;  // the game keeps running, without drawing

struct State {
    EngineOptions options;
    std::array<std::vector<Action>, 4> steps;
    std::optional<int> exitCode;  // once somebody has quit
    int frameLimit = -1;
    bool isRunning = false;
};

State& TheState() {
    static State& state = *new State;
    return state;
}

/// What a step throws ends that step alone.
template <class F>
void Guard(const F& step) {
    try {
        step();
    } catch (const std::exception& e) {
        Log::Error(e.what());
    }
}

void RunSteps(Engine::Step step) {
    const std::vector<Action>& actions = TheState().steps[static_cast<std::size_t>(step)];
    for (std::size_t i = 0; i < actions.size(); ++i) {
        Guard([action = actions[i]] { action(); });
    }
}

void Draw() {
    if (!Window::IsOpen() || Window::IsMinimized()) return;
    RunSteps(Engine::Step::Draw);
    PlayScript::TakeShot();
    Window::Present();
}

/// Sleeps until the next frame is due.
void Pace(Clock::time_point& due) {
    const int limit = Engine::FrameLimit();
    const int display = Window::DisplayRate();
    double perSecond = limit > 0 ? limit : 60;
    // Where the display sets the pace there is nothing to wait for. It does not for a hidden
    // window.
    if (display > 0 && (limit < 1 || limit >= display)) perSecond = 2.0 * display;
    if (Window::IsMinimized()) perSecond = std::min(perSecond, kMinimizedFrameRate);
    due +=
        std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(1 / perSecond));
    due = std::max(due, Clock::now());
    std::this_thread::sleep_until(due);
}

}  // namespace

void Engine::Start(const EngineOptions& options) {
    TheState().options = options;
    if (!options.dataFolder.empty()) {
        MakePrivateFolder(options.dataFolder);
        Preferences::Open(options.dataFolder);
    }
    Device::SetPaths(options.dataFolder, options.packageFolder);
    Time::Start(options.fixedClock ? kFixedFrame : 0);
    if (options.windowless) {
        Window::SetSize(options.width, options.height);
    } else {
        Window::Open({.title = options.title,
                      .icon = options.packageFolder + "/icon.png",
                      .width = options.width,
                      .height = options.height,
                      .offscreen = options.offscreen,
                      .waitForDisplay = !options.fixedClock});
    }
    Quality::SetLevel(Quality::Recommended());  // until the game has read its settings
    if (!options.fixedClock) SoundDevice::Open();
    Canvas::Start();
    AddStep(Step::Input, Action::To<&Control::RunFrame>());
    AddStep(Step::Animation, Action::To<&Animated::RunFrame>());
    AddStep(Step::Layout, Action::To<&Animated::PoseNewcomers>());
    AddStep(Step::Layout, Action::To<&Canvas::UpdateAll>());
    AddStep(Step::Draw, Action::To<&Drawing::RunFrame>());
    if (!options.playFile.empty()) PlayScript::Start(options.playFile, options.shotsFolder);
}

int Engine::Run() {
    State& state = TheState();
    Clock::time_point due = Clock::now();
    state.isRunning = true;
    for (int frames = 1; !state.exitCode; ++frames) {
        RunFrame();
        if (frames == state.options.frames) Quit();
        if (!Time::IsFixed()) Pace(due);
    }
    state.isRunning = false;
    PlayScript::Finish();
    return std::exchange(state.exitCode, std::nullopt).value_or(0);
}

bool Engine::IsRunning() { return TheState().isRunning; }

void Engine::Quit(int exitCode) {
    std::optional<int>& code = TheState().exitCode;
    code = std::max(code.value_or(0), exitCode);
}

void Engine::Stop() {
    PlayScript::Stop();
    World::Quit();
    Preferences::Save();
    Tween::DropAll();
    WebRequest::Stop();
    Background::Stop();
    Asset::DestroyAll();  // while the drawing context can still let go of them
    SoundDevice::Close();
    Window::Close();
    TheState() = State();
}

void Engine::AddStep(Step step, Action action) {
    TheState().steps[static_cast<std::size_t>(step)].push_back(std::move(action));
}

void Engine::RunFrame() {
    const int fixedSteps = Time::NextFrame();
    // What is due at the new time is done before the frame looks at it.
    if (Time::IsFixed()) Lockstep::SettleAll();
    Guard(&WebRequest::RunFrame);
    Preferences::RunFrame();
    SoundDevice::NextFrame();

    PlayScript::RunFrame();
    Guard([] {
        if (!Window::PollEvents()) Quit();
    });
    Input::NextFrame();
    RunSteps(Step::Input);
    Pointers::RunFrame();

    World::RunStarts();
    for (int i = 0; i < fixedSteps; ++i) World::RunFixedStep();
    Physics::RunFrame();
    World::RunFrame();
    Tween::RunFrame();
    Routines::RunFrame();
    RunSteps(Step::Animation);
    World::RunLateFrame();
    RunSteps(Step::Layout);
    Routines::RunEndOfFrame();
    World::RunDestructions();
    SoundDevice::RunFrame();
    Draw();
}

const EngineOptions& Engine::Options() { return TheState().options; }
int Engine::FrameLimit() { return TheState().frameLimit; }
void Engine::SetFrameLimit(int perSecond) { TheState().frameLimit = perSecond; }

}  // namespace engine
