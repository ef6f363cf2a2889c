#pragma once

#include "net/messages/MsgPacket.h"

namespace game {

/// A frame of its own that travels as a field of a message.
class MsgBuffer : public MsgPacket {
public:
    MsgBuffer() : MsgPacket(MsgDef::Default) {}
};

}  // namespace game
