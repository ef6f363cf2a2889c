#include "engine/base/Time.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <utility>

namespace engine {

namespace {

using Steady = std::chrono::steady_clock;

constexpr float kFixedStep = 0.02f;
// A frame that hung longer counts as this long, so that game time never leaps.
constexpr double kLongestFrame = 0.333;
constexpr Time::Date kFixedStartDate =
    std::chrono::sys_days(std::chrono::year(2024) / std::chrono::January / 1);

struct State {
    double fixedFrame = 0;
    Steady::time_point start = Steady::now();
    double lastReal = 0;
    double lastUptime = 0;
    double pretendedSleep = 0;
    float frameWithSleep = 0;
    double game = 0;
    double unscaled = 0;
    float frame = 0;
    float unscaledFrame = 0;
    float smoothedFrame = 0;
    float scale = 1;
    double fixedDebt = 0;
    int frameCount = 0;
};

State state;
std::atomic<double> fixedNow = 0;  // read by workers

double RealSeconds() {
    if (state.fixedFrame > 0) return fixedNow.load(std::memory_order_relaxed);
    return std::chrono::duration<double>(Steady::now() - state.start).count();
}

/// Unlike the steady clock, this one goes on while the device sleeps.
double Uptime() {
    if (state.fixedFrame > 0) return RealSeconds();
    std::timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

}  // namespace

void Time::Start(float fixedFrame) {
    state = State();
    state.fixedFrame = fixedFrame;
    fixedNow = 0;
    state.lastUptime = Uptime();
    if (IsFixed()) {  // the same local dates on every machine, for scripts too
        setenv("TZ", "UTC0", 1);
        tzset();
    }
}

bool Time::IsFixed() { return state.fixedFrame > 0; }
float Time::Game() { return static_cast<float>(state.game); }
float Time::Frame() { return state.frame; }
float Time::UnscaledGame() { return static_cast<float>(state.unscaled); }
float Time::UnscaledFrame() { return state.unscaledFrame; }
float Time::FrameWithSleep() { return state.frameWithSleep; }
void Time::Sleep(float seconds) { state.pretendedSleep += static_cast<double>(seconds); }
float Time::SmoothedFrame() { return state.smoothedFrame; }
float Time::Real() { return static_cast<float>(RealSeconds()); }
float Time::Scale() { return state.scale; }
void Time::SetScale(float scale) {
    // More than this, or no number at all, would keep a frame busy with fixed steps for ever.
    constexpr float kMax = 100;
    if (!std::isnan(scale)) state.scale = std::clamp(scale, 0.0f, kMax);
}
float Time::FixedStep() { return kFixedStep; }
int Time::FrameCount() { return state.frameCount; }

Time::Date Time::Now() {
    if (!IsFixed()) return std::chrono::system_clock::now();
    return kFixedStartDate + std::chrono::nanoseconds(std::llround(RealSeconds() * 1e9));
}

std::chrono::seconds Time::LocalOffset(Date date) {
    const std::time_t seconds =
        std::chrono::floor<std::chrono::seconds>(date).time_since_epoch().count();
    std::tm local{};
    localtime_r(&seconds, &local);
    return std::chrono::seconds(local.tm_gmtoff);
}

int Time::NextFrame() {
    if (IsFixed()) fixedNow = fixedNow + state.fixedFrame;
    const double real = RealSeconds();
    const double passed = std::clamp(real - state.lastReal, 0.0, kLongestFrame);
    state.lastReal = real;
    const double uptime = Uptime();
    state.frameWithSleep = static_cast<float>(uptime - std::exchange(state.lastUptime, uptime) +
                                              std::exchange(state.pretendedSleep, 0));

    state.unscaledFrame = static_cast<float>(passed);
    state.frame = state.unscaledFrame * state.scale;
    state.unscaled += passed;
    state.game += passed * static_cast<double>(state.scale);
    // Starts at the first frame's length and follows slowly.
    state.smoothedFrame =
        state.frameCount == 0 ? state.frame : state.smoothedFrame * 0.9f + state.frame * 0.1f;
    ++state.frameCount;

    state.fixedDebt += static_cast<double>(state.frame);
    int steps = 0;
    while (state.fixedDebt >= static_cast<double>(kFixedStep)) {
        state.fixedDebt -= static_cast<double>(kFixedStep);
        ++steps;
    }
    return steps;
}

}  // namespace engine
