#pragma once

#include <type_traits>

#include "core/util/Attempt.h"
#include "engine/lua/LuaStack.h"
#include "script/hotfix/ILMethodHelper.h"

namespace game {

/// Calls a static method of a hot-update class, as the facades do. Without a module the result is
/// `R()`. So it is after an error, a missing class or method, or a result of another kind, which
/// are logged: what calls goes on without, say, a name over a head.
template <class R = void, class... A>
R CallHotfixStatic(const char* className, const char* funcName, const A&... arguments) {
    return Attempt([&]() -> R {
        const auto method = ILMethodHelper::GetILStaticMethod(className, funcName, sizeof...(A));
        if (!method) return R();
        [[maybe_unused]] const engine::Value result =
            method->Run(engine::Bind<A>::To(arguments)...);
        if constexpr (!std::is_void_v<R>) return engine::Bind<R>::From(result);
    });
}

}  // namespace game
