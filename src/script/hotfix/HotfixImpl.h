#pragma once

#include <memory>

#include "script/hotfix/HotfixObject.h"
#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// What all listeners of the hot-update module have in common.
class HotfixListener {
public:
    HotfixListener() = default;
    explicit HotfixListener(HotfixObject instance) : instance_(std::move(instance)) {}
    /// The game's scripts have no such objects and listen with a function.
    explicit HotfixListener(std::shared_ptr<engine::LuaFunction> function)
        : invoke_(std::move(function)), isInvokeGot_(true) {}

    explicit operator bool() const { return instance_ || invoke_; }
    /// What was put in: the object's table, or the function.
    engine::Value Given() const {
        if (instance_) return instance_.Instance();
        return invoke_ ? engine::Value(invoke_) : engine::Value();
    }

protected:
    HotfixObject instance_;
    std::shared_ptr<engine::LuaFunction> invoke_;
    bool isInvokeGot_ = false;
};

/// A slot of a core class in which an object of the hot-update module listens. `Invoke` calls the
/// object's own method of that name, if it has one for so many arguments; else the neutral value
/// comes back. Whoever calls it includes script/lua/ScriptCalls.h.
template <class Callback>
class HotfixSlot;
template <class R, class... A>
class HotfixSlot<engine::Delegate<R(A...)>> : public HotfixListener {
public:
    using HotfixListener::HotfixListener;
    R Invoke(A... arguments);
};

/// One kind of listener for each signature of the catalogue. A hot-update class names the kinds
/// that it may be put in the place of.
namespace HotfixImpl {

#define CALLBACK(name, ...)                                       \
    struct name : HotfixSlot<callback::name> {                    \
        using HotfixSlot<callback::name>::HotfixSlot;             \
        static constexpr const char* kName = "HotfixImpl." #name; \
    };
GAME_SCRIPT_CALLBACKS(CALLBACK)
GAME_UPPER_SCRIPT_CALLBACKS(CALLBACK)
#undef CALLBACK

/// Takes and gives anything.
struct StandardFunc : HotfixSlot<engine::Delegate<engine::Value(const engine::Value&)>> {
    using HotfixSlot::HotfixSlot;
    static constexpr const char* kName = "HotfixImpl.StandardFunc";
};

}  // namespace HotfixImpl

}  // namespace game
