#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/Engine.h"
#include "engine/lua/Describe.h"

// Linked into the client for the benchmark of a whole start: real time for scripts, which live in
// that of the engine otherwise.
namespace game {
namespace {

using Clock = std::chrono::steady_clock;

const Clock::time_point processStart = Clock::now();
Clock::time_point frameStart;

double Milliseconds(Clock::duration duration) {
    return std::chrono::duration<double, std::milli>(duration).count();
}

struct Stopwatch {
    /// Milliseconds since the process began.
    static double Now() { return Milliseconds(Clock::now() - processStart); }

    /// The longest frame after the first one, from its input to its end, without drawing and
    /// without the wait for workers and servers that the fixed clock brings.
    static inline double longestFrame = 0;
};

void StartFrame() { frameStart = Clock::now(); }
void EndFrame() {
    static bool isFirst = true;
    if (std::exchange(isFirst, false)) return;
    Stopwatch::longestFrame =
        std::max(Stopwatch::longestFrame, Milliseconds(Clock::now() - frameStart));
}

[[maybe_unused]] const bool isReady = [] {
    engine::Describe<Stopwatch>("Stopwatch")
        .Static<&Stopwatch::Now>("Now")
        .StaticProperty<&Stopwatch::longestFrame>("longestFrame");
    engine::Engine::AddStep(engine::Engine::Step::Input, engine::Action::To<&StartFrame>());
    engine::Engine::AddStep(engine::Engine::Step::Draw, engine::Action::To<&EndFrame>());
    return true;
}();

}  // namespace
}  // namespace game
