/*
 * Mirrors one manager's bus registrations in a map, so they can be repeated or withdrawn together
 * under its class name.
 */
#include "core/events/EventContainerOld.h"

namespace game {

void EventContainerOld::AddEvent(int eName, EventConnLuaHandler func) {
    // The first handler for an event stays; a second one reaches neither map nor bus.
    if (!events_.try_emplace(eName, func).second) return;
    EventConnLua::Instance().RegistEvent(eName, className_, func);
}

void EventContainerOld::RemoveEvent(int eName, const EventConnLuaHandler& func) {
    if (events_.erase(eName) == 0) return;
    EventConnLua::Instance().RemoveEvent(eName, className_, func);
}

void EventContainerOld::HandleEvent(bool state) {
    EventConnLua& bus = EventConnLua::Instance();
    for (const auto& [event, func] : events_) {
        state ? bus.RegistEvent(event, className_, func) : bus.RemoveEvent(event, className_, func);
    }
    if (!state) events_.clear();
}

}  // namespace game
