#pragma once

#include <map>
#include <string>
#include <utility>

#include "core/events/EventConnLua.h"

namespace game {

/// The registrations of one manager on the script bus, one per event, so that it can take them all
/// back in one call.
class EventContainerOld {
public:
    explicit EventContainerOld(std::string className) : className_(std::move(className)) {}

    /// Nothing for an event that is in the container already.
    void AddEvent(int eName, EventConnLuaHandler func);
    /// Takes the given handler off the bus, not the stored one.
    void RemoveEvent(int eName, const EventConnLuaHandler& func);
    /// Registers everything again, or removes it and empties the container.
    void HandleEvent(bool state);

private:
    std::map<int, EventConnLuaHandler> events_;
    std::string className_;
};

}  // namespace game
