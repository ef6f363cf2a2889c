#pragma once

#include <vector>

#include "core/events/DataPacket.h"
#include "core/events/EventBus.h"
#include "core/frame/Singleton.h"

namespace game {

/// The packet is lent for the call; it is null when the sender took none.
using EventConnLuaHandler = engine::Delegate<void(const DataPacket::Pointer&)>;

/// The immediate bus that the client's own code shares with the scripts. A sender takes a packet,
/// writes the payload in the order that the event's observers read it, and sends:
///
///     bus.PopDataPacket()->SetInt(sceneId);
///     bus.SendEvent(EventNameDefine::EVENT_SCENE_START_CHANGE);
///
/// An observer that throws is logged and ends the send; the sender sees nothing of it. Packets are
/// of the main thread, and so are sends.
class EventConnLua : public Singleton<EventConnLua>, public EventBus<EventConnLuaHandler> {
public:
    /// The packet for the next send. One that was taken and never sent is forgotten.
    DataPacket::Pointer PopDataPacket();

    /// The packet belongs to this send until it returns, whatever the observers send meanwhile.
    void SendEvent(int enumEventName);
    /// The first one gets the packet.
    void SendEvent(const std::vector<int>& enumEvents);

private:
    friend class Singleton<EventConnLua>;
    EventConnLua() = default;

    std::vector<DataPacket::Pointer> free_;  // cleared ones, the longest unused first
    DataPacket::Pointer next_;               // taken, and not sent yet
};

}  // namespace game
