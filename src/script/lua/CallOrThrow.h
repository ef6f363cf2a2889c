#pragma once

#include <type_traits>

namespace game {

/// Runs a `ScriptCall` and passes an error on, for what must not be done on a neutral value.
template <auto& Call, class... A>
auto CallOrThrow(const A&... arguments) {
    return std::remove_reference_t<decltype(Call)>::template Run<Call>(arguments...);
}

}  // namespace game
