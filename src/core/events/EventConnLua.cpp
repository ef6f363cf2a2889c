/*
 * Recycles packets around each send: one is taken from the free list, filled by the sender, passed
 * to the observers, then cleared and put back.
 */
#include "core/events/EventConnLua.h"

#include <utility>

#include "core/events/EventDelivery.h"
#include "core/util/Debuger.h"

namespace game {

DataPacket::Pointer EventConnLua::PopDataPacket() {
    if (free_.empty()) return next_ = std::make_shared<DataPacket>();
    next_ = std::move(free_.front());
    free_.erase(free_.begin());
    return next_;
}

void EventConnLua::SendEvent(int enumEventName) {
    // Detached before the observers run, so a nested send cannot pick up this packet; it rejoins
    // the free list only after they finish.
    const DataPacket::Pointer packet = std::exchange(next_, nullptr);
    const EventDelivery delivery(enumEventName, packet.get());
    try {
        Run<EventConnLuaHandler>(enumEventName, packet);
    } catch (const std::exception& e) {
        Debuger::LogError(e);
    }
    if (!packet) return;
    packet->Clear();
    free_.push_back(packet);
}

void EventConnLua::SendEvent(const std::vector<int>& enumEvents) {
    for (const int event : enumEvents) SendEvent(event);
}

}  // namespace game
