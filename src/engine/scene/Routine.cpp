#include "engine/scene/Routine.h"

#include <algorithm>
#include <vector>

#include "engine/base/Class.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/base/Value.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace engine {

struct RoutineState : std::enable_shared_from_this<RoutineState> {
    Handle<Component> host;
    Routine routine;
    std::string name;
    Wait wait;
    int waitsSince = 0;    // the frame in which the wait began
    float waitEnds = 0;    // game time, for `Seconds`
    bool running = false;  // on the stack right now
    bool ended = false;
    std::shared_ptr<RoutineState> inner;  // what this routine waits for
    std::weak_ptr<RoutineState> outer;    // what waits for this one
};

namespace {

std::vector<std::shared_ptr<RoutineState>>& Running() {
    static auto& running = *new std::vector<std::shared_ptr<RoutineState>>;
    return running;
}

// Ended routines, kept until the end of the frame: one may have ended itself while it ran.
std::vector<std::shared_ptr<RoutineState>>& Ended() {
    static auto& ended = *new std::vector<std::shared_ptr<RoutineState>>;
    return ended;
}

void LogFailure(const RoutineState& state, const std::exception& failure) {
    Log::Error(std::string("a routine failed: ") + failure.what(), state.host.get());
}

}  // namespace

Wait Wait::EndOfFrame() {
    Wait wait;
    wait.kind_ = Kind::EndOfFrame;
    return wait;
}

Wait Wait::Seconds(float seconds) {
    Wait wait;
    wait.kind_ = Kind::Seconds;
    wait.seconds_ = seconds;
    return wait;
}

Wait Wait::Until(std::function<bool()> condition) {
    Wait wait;
    wait.kind_ = Kind::Until;
    wait.condition_ = std::make_shared<const std::function<bool()>>(std::move(condition));
    return wait;
}

Wait Wait::For(const Value& value) {
    const auto awaited = [](const Class* type) {
        while (type != nullptr && type->isOver == nullptr) type = type->Base();
        return type;
    };
    if (const auto* object = value.If<Handle<Object>>(); object != nullptr && *object) {
        if (const Class* type = awaited(&object->get()->GetClass())) {
            return Until(
                [type, object = *object] { return !object || type->isOver(object.get()); });
        }
    }
    if (const auto* record = value.If<SharedRecord>(); record != nullptr && record->data) {
        const auto* wait = static_cast<const Wait*>(record->data.get());
        if (record->type == &Class::Of<Wait>()) return *wait;
        if (const Class* type = awaited(record->type)) {
            return Until([type, record = *record] {
                return type->isOver(record.type->Cast(record.data.get(), *type));
            });
        }
    }
    return NextFrame();
}

bool RoutineHandle::IsRunning() const {
    const auto state = state_.lock();
    return state && !state->ended;
}

void RoutineHandle::Stop() {
    if (const auto state = state_.lock()) Routines::End(*state);
}

RoutineHandle Routines::Start(Component& host, Routine routine, std::string name) {
    if (!routine) return {};
    if (!host.Owner().ActiveInHierarchy()) {
        Log::Error("a routine cannot start on an inactive object", &host);
        return {};
    }
    auto state = std::make_shared<RoutineState>();
    state->host = &host;
    state->routine = std::move(routine);
    state->name = std::move(name);
    state->routine.coroutine_.promise().state = state.get();
    Running().push_back(state);
    Run(state);
    return RoutineHandle(state);
}

void Routines::Run(const std::shared_ptr<RoutineState>& state) {
    const std::exception_ptr& failure = state->routine.coroutine_.promise().failure;
    if (!failure) {  // else what it waited for has failed, and it ends here
        state->running = true;
        state->routine.coroutine_.resume();
        state->running = false;
        if (!state->routine.coroutine_.done()) return;
    }
    if (failure) {
        try {
            std::rethrow_exception(failure);
        } catch (const std::exception& e) {
            LogFailure(*state, e);
        }
    }
    if (state->ended) return;  // by itself: it ran on to here
    End(*state);
    // Routines that wait for this one resume at once, also when it failed.
    if (const auto outer = state->outer.lock(); outer && !outer->ended) {
        outer->inner.reset();
        if (!outer->running) Run(outer);
    }
}

void Routines::End(RoutineState& state) {
    if (state.ended) return;
    state.ended = true;
    // Its place in the list stays until the end of the frame: the list may be walked right now.
    Ended().push_back(state.shared_from_this());
    if (state.inner) End(*state.inner);
}

void Routines::Stop(const Component& host) {
    for (const auto& state : Running()) {
        if (state->host.get() == &host) End(*state);
    }
}

void Routines::Stop(const Component& host, std::string_view name) {
    for (const auto& state : Running()) {
        if (state->host.get() == &host && state->name == name) End(*state);
    }
}

bool Routines::Holds(RoutineState& state) {
    try {
        return (*state.wait.condition_)() && !state.ended;
    } catch (const std::exception&) {
        state.routine.coroutine_.promise().failure = std::current_exception();
        return true;
    }
}

void Routines::RunReady(bool endOfFrame) {
    // Those that start meanwhile stand behind and wait for the next frame anyway.
    const std::size_t count = Running().size();
    for (std::size_t i = 0; i < count; ++i) {
        const std::shared_ptr<RoutineState> state = Running()[i];
        if (state->ended || state->inner) continue;
        if (!state->host) {
            End(*state);
            continue;
        }
        if ((state->wait.kind_ == Wait::Kind::EndOfFrame) != endOfFrame) continue;
        if (!endOfFrame && Time::FrameCount() <= state->waitsSince) continue;
        if (state->wait.kind_ == Wait::Kind::Seconds && Time::Game() < state->waitEnds) continue;
        if (state->wait.kind_ == Wait::Kind::Until && !Holds(*state)) continue;
        Run(state);
    }
}

void Routines::RunFrame() { RunReady(false); }
void Routines::RunEndOfFrame() { RunReady(true); }

void Routines::FreeEnded() {
    if (Ended().empty()) return;
    std::erase_if(Running(), [](const auto& state) { return state->ended; });
    // Freeing a frame runs the destructors of its variables, which may end others.
    while (!Ended().empty()) std::exchange(Ended(), {}).clear();
}

void Routines::Await(Routine::promise_type& waiting, Wait wait) {
    RoutineState& state = *waiting.state;
    state.waitsSince = Time::FrameCount();
    state.waitEnds = Time::Game() + wait.seconds_;
    state.wait = std::move(wait);
}

bool Routines::Await(Routine::promise_type& waiting, Routine inner) {
    RoutineState& outer = *waiting.state;
    Await(waiting, Wait::NextFrame());
    if (!inner || outer.ended) return false;

    auto state = std::make_shared<RoutineState>();
    state->host = outer.host;
    state->routine = std::move(inner);
    state->routine.coroutine_.promise().state = state.get();
    state->outer = outer.weak_from_this();
    outer.inner = state;
    Running().push_back(state);
    Run(state);
    return state->ended && !outer.ended;
}

}  // namespace engine
