#pragma once

#include <fmt/format.h>

#include <string>
#include <utility>
#include <vector>

#include "engine/lua/Describe.h"
#include "engine/ui/controls/ControlEvent.h"

namespace engine {

/// To templates and scripts an event is the list of its bound calls.
template <class... A>
struct Bind<ControlEvent<A...>> {
    using Calls = Bind<std::vector<BoundCall>>;

    static bool Fits(lua_State* state, int index) { return Calls::Fits(state, index); }
    static ControlEvent<A...> Get(lua_State* state, int index) {
        return Made(Calls::Get(state, index));
    }
    static void Push(lua_State* state, const ControlEvent<A...>& value) {
        Calls::Push(state, value.bound);
    }
    static ControlEvent<A...> From(const Value& value) {
        std::vector<BoundCall> calls = Calls::From(value);
        CheckBound(calls);
        return Made(std::move(calls));
    }
    static Value To(const ControlEvent<A...>& value) { return Calls::To(value.bound); }
    static std::string Name() {
        const std::vector<std::string> kinds = {detail::TypeName<A>()...};
        return fmt::format("event({})", fmt::join(kinds, ", "));
    }

private:
    static ControlEvent<A...> Made(std::vector<BoundCall> calls) {
        ControlEvent<A...> made;
        made.bound = std::move(calls);
        return made;
    }
};

template <class... A>
void Rebind(ControlEvent<A...>& event, const Remap& remap) {
    detail::Rebind(event.bound, remap);
}

/// The event of a control that listeners of scripts hear.
template <auto Event, class E = decltype(Event)>
struct Listeners;
template <auto Event, class C, class... A>
struct Listeners<Event, ControlEvent<A...> C::*> {
    static void Add(C& control, const Delegate<void(A...)>& listener) {
        (control.*Event).Add(listener);
    }
    static void Remove(C& control, const Delegate<void(A...)>& listener) {
        (control.*Event).Remove(listener);
    }
    static void RemoveAll(C& control) { (control.*Event).RemoveAll(); }

    static void Describe(engine::Describe<C>& description) {
        description.template Method<&Add>("AddListener")
            .template Method<&Remove>("RemoveListener")
            .template Method<&RemoveAll>("RemoveAllListeners");
    }
};

}  // namespace engine
