#include "engine/lua/SlowScripts.h"

#include <fmt/format.h>
#include <unistd.h>

#include <atomic>
#include <cmath>
#include <csignal>
#include <ctime>
#include <lua.hpp>
#include <string>

#include "engine/base/Log.h"
#include "engine/lua/Lua.h"

namespace engine {

namespace {

// ---- the coroutines that run ----

/// One that was resumed and has not returned yet. Each lies on the stack of its resumer.
struct Running {
    explicit Running(lua_State* coroutine);
    ~Running();
    Running(const Running&) = delete;
    Running& operator=(const Running&) = delete;

    lua_State* state;
    const Running* outer;
};

// The signal handler reads it, on the thread that writes it.
std::atomic<const Running*> innermost = nullptr;

Running::Running(lua_State* coroutine) : state(coroutine), outer(innermost) { innermost = this; }
Running::~Running() { innermost = outer; }

// The functions of the coroutine library. They take their arguments from the stack of whoever calls
// them, so ours can be called in their place.
lua_CFunction resume, close, wrap, callWrapped;

template <lua_CFunction& Function>
int RunFirstArgument(lua_State* state) {
    lua_State* coroutine = lua_tothread(state, 1);
    const Running running(coroutine != nullptr ? coroutine : state);  // without one it fails
    return Function(state);
}

int RunWrapped(lua_State* state) {
    const Running running(lua_tothread(state, lua_upvalueindex(1)));
    return callWrapped(state);
}

int Wrap(lua_State* state) {
    wrap(state);
    callWrapped = lua_tocfunction(state, -1);
    lua_getupvalue(state, -1, 1);  // the coroutine
    lua_pushcclosure(state, &RunWrapped, 1);
    return 1;
}

/// Puts functions in the place of those of the coroutine library that run another stack, so that
/// the running ones are known.
void FollowCoroutines(lua_State* state) {
    lua_getglobal(state, LUA_COLIBNAME);
    const auto replace = [state](const char* name, lua_CFunction& original, lua_CFunction own) {
        lua_getfield(state, -1, name);
        const lua_CFunction present = lua_tocfunction(state, -1);
        lua_pop(state, 1);
        if (present == own) return;  // a test starts the client again
        original = present;
        lua_pushcfunction(state, own);
        lua_setfield(state, -2, name);
    };
    replace("resume", resume, &RunFirstArgument<resume>);
    replace("close", close, &RunFirstArgument<close>);
    replace("wrap", wrap, &Wrap);
    lua_pop(state, 1);
}

// ---- the watch ----

// With the thread's own time a busy machine, a debugger and a sleeping laptop make no frame late.
constexpr clockid_t kClock = CLOCK_THREAD_CPUTIME_ID;
constexpr int kSignal = SIGVTALRM;

lua_State* watched = nullptr;
timer_t timer;
itimerspec limit{};
double limitSeconds = 0;
double frameStart = 0;
// Whether the running frame is late, and nobody has been told yet.
volatile std::sig_atomic_t isLate = 0;

double Now() {
    timespec now;
    clock_gettime(kClock, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

/// Where the script is, and who has called it; for a coroutine also who has resumed it.
std::string PlaceOf(lua_State* state) {
    std::string place;
    const auto add = [&](lua_State* stack) {
        luaL_traceback(state, stack, nullptr, 0);
        place += fmt::format("\n{}", lua_tostring(state, -1));
        lua_pop(state, 1);
    };
    add(state);
    const Running* at = innermost;
    while (at != nullptr && at->state != state) at = at->outer;
    if (at == nullptr) return place;  // the main stack
    while ((at = at->outer) != nullptr) add(at->state);
    add(watched);
    return place;
}

/// Runs before the next instruction of each stack that was running when the frame became late,
/// which may be in a later frame.
void OnInstruction(lua_State* state, lua_Debug*) {
    lua_sethook(state, nullptr, 0, 0);
    if (isLate == 0) return;
    isLate = 0;
    constexpr itimerspec kNever{};
    timer_settime(timer, 0, &kNever, nullptr);
    Log::Error(fmt::format("a frame has lasted {} seconds, and a script still runs{}", limitSeconds,
                           PlaceOf(state)));
}

/// Comes on the main thread, between any two of its instructions, again and again until a script is
/// named. Lua allows the hook to be set there, as its own interpreter does it to end a script.
void OnSignal(int) {
    if (Now() - frameStart < limitSeconds) return;  // it comes too late itself
    lua_Debug running;
    if (lua_getstack(watched, 0, &running) == 0) return;  // a later script may be the slow one
    isLate = 1;
    const auto hook = [](lua_State* state) {
        lua_sethook(state, &OnInstruction, LUA_MASKCOUNT, 1);
    };
    hook(watched);
    for (const Running* at = innermost; at != nullptr; at = at->outer) hook(at->state);
}

}  // namespace

void SlowScripts::Watch(const Lua& lua, float seconds) {
    watched = lua.State();
    FollowCoroutines(watched);
    limitSeconds = seconds;
    limit.it_value.tv_sec = static_cast<time_t>(seconds);
    limit.it_value.tv_nsec = static_cast<long>(std::fmod(seconds, 1.0f) * 1e9f);
    limit.it_interval = limit.it_value;
    struct sigaction action {};
    action.sa_handler = &OnSignal;
    action.sa_flags = SA_RESTART;
    sigaction(kSignal, &action, nullptr);
    sigevent event{};
    event.sigev_notify = SIGEV_THREAD_ID;
    event.sigev_signo = kSignal;
    event._sigev_un._tid = gettid();
    if (timer_create(kClock, &event, &timer) != 0) {
        watched = nullptr;
        Log::Info("this machine cannot tell of slow scripts");
    }
}

void SlowScripts::NextFrame() {
    if (watched == nullptr) return;
    isLate = 0;
    frameStart = Now();
    timer_settime(timer, 0, &limit, nullptr);
}

}  // namespace engine
