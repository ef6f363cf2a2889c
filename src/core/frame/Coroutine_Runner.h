#pragma once

#include "engine/base/Value.h"
#include "engine/scene/Component.h"

namespace game {

/// Hosts the routines of code that has no component of its own: static classes, singletons and
/// scripts. One stands beside the entry component from the start and lives as long as the process.
class Coroutine_Runner : public engine::Component {
public:
    /// The runner that was made last.
    static inline engine::Handle<Coroutine_Runner> Instance;

    /// Calls back when a routine, a web request or whatever else can be waited for is over; for
    /// anything else, null too, in the next frame.
    void YieldAndCallback(engine::Value to_yield, engine::Action callback);

    /// Calls a script's function or an action after some seconds of game time; ignores all else.
    void WaitToInvokeToLua(engine::Value luafunc, float time);

    void OnCreated() override;
};

}  // namespace game
