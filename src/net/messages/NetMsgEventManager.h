#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"
#include "net/messages/MsgPacket.h"

namespace game {

/// Gets every message of a category and looks at those that it knows by their `msgID`. The packet
/// stands at the first field; what an earlier handler has read is read.
using NetMsgEventHandler = engine::Delegate<void(MsgPacket&)>;

/// Who handles which category of messages: one handler for each owner and category.
class NetMsgEventManager : public Singleton<NetMsgEventManager> {
public:
    /// An owner's second handler for a category is ignored.
    void RegistEvent(std::uint8_t category, const std::string& owner, NetMsgEventHandler observer);
    void RemoveEvent(std::uint8_t category, const std::string& owner,
                     const NetMsgEventHandler& observer);
    bool HasClass(const std::string& owner) const;
    bool HasEvent(std::uint8_t category, const std::string& owner) const;

    /// Calls the handlers in the order in which they came. One that throws is logged and ends the
    /// message.
    void SendEvent(std::uint8_t category, MsgPacket& packet);

private:
    friend class Singleton<NetMsgEventManager>;
    NetMsgEventManager() = default;

    std::unordered_map<std::uint8_t, engine::Multicast<void(MsgPacket&)>> observers_;
    std::unordered_map<std::string, std::vector<std::uint8_t>> categories_;  // by owner
};

}  // namespace game
