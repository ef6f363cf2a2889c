#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/Object.h"

namespace engine {

class Component;
class Routine;
class Value;

/// What a routine waits for. It holds no state of its own, so routines may share one.
class Wait {
public:
    static Wait NextFrame() { return {}; }
    /// After the late callbacks and the layout of this frame.
    static Wait EndOfFrame();
    /// Of game time; at least until the next frame.
    static Wait Seconds(float seconds);
    /// Asked once per frame, from the next one on.
    static Wait Until(std::function<bool()> condition);
    /// For code that is handed "something to wait for": a `Wait`, or whatever was described with
    /// `Awaited`, like a web request. Anything else, null too, is the next frame.
    static Wait For(const Value& value);

private:
    friend class Routines;
    enum class Kind { NextFrame, EndOfFrame, Seconds, Until };

    Kind kind_ = Kind::NextFrame;
    float seconds_ = 0;
    std::shared_ptr<const std::function<bool()>> condition_;
};

/// A function that goes on over many frames. Write it as a member or static function with arguments
/// by value, never as a lambda with captures, and hand the result to `Component::StartRoutine`;
/// until then nothing of it has run. Inside, `co_await` takes a `Wait` or another `Routine`.
///
/// The first step runs inside the start call, the later ones after the frame callbacks. A routine
/// ends silently with its component, and when the component's object is deactivated. An exception
/// ends that routine only and is logged.
class Routine {
public:
    struct promise_type;
    using Coroutine = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept : coroutine_(std::exchange(other.coroutine_, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(coroutine_, other.coroutine_);
        return *this;
    }
    ~Routine() {
        if (coroutine_) coroutine_.destroy();
    }

    explicit operator bool() const { return static_cast<bool>(coroutine_); }

private:
    friend class Routines;
    explicit Routine(Coroutine coroutine) : coroutine_(coroutine) {}

    Coroutine coroutine_;
};

struct RoutineState;

/// A started routine, to stop it or to ask whether it still runs.
class RoutineHandle {
public:
    RoutineHandle() = default;

    bool IsRunning() const;
    void Stop();

private:
    friend class Routines;
    explicit RoutineHandle(std::weak_ptr<RoutineState> state) : state_(std::move(state)) {}

    std::weak_ptr<RoutineState> state_;
};

/// All running routines, in the order of their starts. The frame drives it.
class Routines {
public:
    static RoutineHandle Start(Component& host, Routine routine, std::string name = {});
    static void Stop(const Component& host);
    static void Stop(const Component& host, std::string_view name);

    static void RunFrame();
    static void RunEndOfFrame();
    /// Frees the frames of routines that have ended.
    static void FreeEnded();

private:
    friend struct Routine::promise_type;
    friend class RoutineHandle;

    static void Run(const std::shared_ptr<RoutineState>& state);
    static void End(RoutineState& state);
    static void RunReady(bool endOfFrame);
    static bool Holds(RoutineState& state);
    static void Await(Routine::promise_type& waiting, Wait wait);
    /// True when the inner routine is already done, so that the waiting one goes straight on.
    static bool Await(Routine::promise_type& waiting, Routine inner);
};

struct Routine::promise_type {
    struct Awaiting {
        bool done = false;
        bool await_ready() const noexcept { return done; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const noexcept {}
    };

    Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }

    Awaiting await_transform(Wait wait) {
        Routines::Await(*this, std::move(wait));
        return {};
    }
    Awaiting await_transform(Routine inner) { return {Routines::Await(*this, std::move(inner))}; }

    RoutineState* state = nullptr;
    std::exception_ptr failure;
};

}  // namespace engine
