#pragma once

#include <string>

#include "net/messages/MsgPacket.h"

namespace game {

/// Name and fields of a received message on one line, for logs. Secrets are left out.
std::string MessageText(const MsgPacket& packet);

}  // namespace game
