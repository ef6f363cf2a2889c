/*
 * Runs a callback after a wait, on behalf of callers that cannot host a routine. Each public
 * method moves its arguments into a local coroutine, which therefore owns them while it is
 * suspended, and starts that coroutine on this component.
 */
#include "core/frame/Coroutine_Runner.h"

#include <utility>

#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"

namespace game {

namespace {

engine::Routine CallAfter(engine::Value awaited, engine::Action callback) {
    const auto* record = awaited.If<engine::SharedRecord>();
    // A routine arrives wrapped in a shared record and is recognised by the record's type. It is
    // moved out to be awaited, so the record can serve one wait only.
    if (record != nullptr && record->type == &engine::Class::Of<engine::Routine>()) {
        co_await std::move(*static_cast<engine::Routine*>(record->data.get()));
    } else {
        co_await engine::Wait::For(awaited);
    }
    callback();
}

engine::Routine CallLater(engine::Value function, float seconds) {
    co_await engine::Wait::Seconds(seconds);
    if (const auto* script = function.If<std::shared_ptr<engine::LuaFunction>>()) {
        (*script)->Call({});
    } else if (const auto* action = function.If<engine::Action>()) {
        (*action)();
    }
}

}  // namespace

void Coroutine_Runner::OnCreated() {
    Instance = this;
    Owner().KeepAcrossScenes();
}

void Coroutine_Runner::YieldAndCallback(engine::Value to_yield, engine::Action callback) {
    StartRoutine(CallAfter(std::move(to_yield), std::move(callback)));
}

void Coroutine_Runner::WaitToInvokeToLua(engine::Value luafunc, float time) {
    StartRoutine(CallLater(std::move(luafunc), time));
}

}  // namespace game
