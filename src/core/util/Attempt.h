#pragma once

#include <exception>
#include <type_traits>

#include "core/util/Debuger.h"

namespace game {

/// Runs a call into the scripts without which the caller goes on. An error is logged, and the
/// default value comes back.
template <class F>
std::invoke_result_t<F> Attempt(const F& call) {
    try {
        return call();
    } catch (const std::exception& e) {
        Debuger::LogError(e);
        return std::invoke_result_t<F>();
    }
}

}  // namespace game
