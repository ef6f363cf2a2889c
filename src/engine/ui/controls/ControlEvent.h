#pragma once

#include <string>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/base/Value.h"
#include "engine/scene/Component.h"

namespace engine {

/// A call that a template binds to a control: a method by name, with one fixed argument or none.
struct BoundCall {
    Handle<Component> target;
    std::string method;
    Value argument;
};

/// Tells of each that calls what its target does not have.
void CheckBound(const std::vector<BoundCall>& calls);
/// Runs them in their order; what one throws is logged, and the others follow.
void RunBound(const std::vector<BoundCall>& calls);

/// What a control tells. The calls that its template binds run first; `RemoveAll` takes away only
/// the listeners that code has added. Copies of a control take over the bound calls alone.
template <class... A>
class ControlEvent {
public:
    using Listener = Delegate<void(A...)>;

    ControlEvent() = default;
    ControlEvent(const ControlEvent& other) : bound(other.bound) {}
    ControlEvent& operator=(const ControlEvent& other) {
        bound = other.bound;
        return *this;
    }

    std::vector<BoundCall> bound;

    void Add(Listener listener) { added_.Add(std::move(listener)); }
    void Remove(const Listener& listener) { added_.Remove(listener); }
    void RemoveAll() { added_.Clear(); }

    /// A listener may destroy the control.
    void Send(A... arguments) const {
        const Multicast<void(A...)> added = added_;
        RunBound(bound);
        added(arguments...);
    }

private:
    Multicast<void(A...)> added_;
};

}  // namespace engine
