#pragma once

#include <utility>

#include "core/Upcall.h"

namespace game {

/// Sets an upcall as long as it lives: for tests of the layers below `app`, which nobody connects.
template <class Signature>
class ScopedUpcall {
public:
    using Function = typename Upcall<Signature>::Function;

    ScopedUpcall(Upcall<Signature>& upcall, Function function)
        : upcall_(upcall), before_(upcall.Set(std::move(function))) {}
    ~ScopedUpcall() { upcall_.Set(std::move(before_)); }
    ScopedUpcall(const ScopedUpcall&) = delete;
    ScopedUpcall& operator=(const ScopedUpcall&) = delete;

private:
    Upcall<Signature>& upcall_;
    Function before_;
};

}  // namespace game
