#pragma once

#include <exception>

#include "core/util/Debuger.h"
#include "script/lua/ScriptCallbacks.h"

namespace game {

namespace callback {
#define CALLBACK(name, result, ...) using name = engine::Delegate<result(__VA_ARGS__)>;
GAME_SCRIPT_CALLBACKS(CALLBACK)
GAME_UPPER_SCRIPT_CALLBACKS(CALLBACK)
#undef CALLBACK
}  // namespace callback

/// The callback types that functions of the scripts can be turned into.
class DefineLuaDelegate {
public:
    /// Fills a slot with a function of one of the scripts' global tables, or leaves it empty. For
    /// callbacks that speak of actors or messages include script/lua/ScriptCalls.h.
    template <class Callback>
    static void GetFunc(const char* tableName, const char* funcName, Callback& func);

    /// The field of a global table; null when one of them is missing.
    static engine::Value FindField(const char* tableName, const char* fieldName);
};

/// A function of a global table as the core calls it. While the scripts do not have it the neutral
/// value comes back, and every call looks again; once found it is kept. An error in it is logged,
/// and costs that call alone.
template <class Callback>
class ScriptCall;
template <class R, class... A>
class ScriptCall<engine::Delegate<R(A...)>> {
    using Neutral = std::conditional_t<std::is_void_v<R>, std::nullptr_t, R>;

public:
    ScriptCall(const char* table, const char* function, Neutral neutral = {})
        : table_(table), name_(function), neutral_(std::move(neutral)) {}

    R operator()(A... arguments) {
        try {
            return Pass(arguments...);
        } catch (const std::exception& e) {
            Debuger::LogError(e);
        }
        if constexpr (!std::is_void_v<R>) return neutral_;
    }

    bool IsThere() {
        if (!function_) DefineLuaDelegate::GetFunc(table_, name_, function_);
        return static_cast<bool>(function_);
    }

    /// The call as a plain function, for descriptions: scripts get the error.
    template <ScriptCall& Call>
    static R Run(A... arguments) {
        return Call.Pass(arguments...);
    }

private:
    R Pass(A... arguments) {
        if (IsThere()) return function_(arguments...);
        if constexpr (!std::is_void_v<R>) return neutral_;
    }

    const char* table_;
    const char* name_;
    Neutral neutral_;
    engine::Delegate<R(A...)> function_;
};

}  // namespace game
