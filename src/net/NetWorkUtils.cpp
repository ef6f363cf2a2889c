/*
 * Builds one outgoing message in `msgSend`, a packet lent by the pool: CreateMsg comes first, then
 * the pushes in field order, then SendMsg. Pushes without a begun message do nothing.
 */
#include "net/NetWorkUtils.h"

#include <utility>

#include "net/MsgPacketMgr.h"

namespace game {

// The upper half holds the category: 262157 is 4 * 65536 + 13, so category 4, id 13.
void NetWorkUtils::CreateMsg(std::int32_t msgId) {
    msgSend = MsgPacketMgr::Instance().GetMsgPacket(MsgDef::Default);
    msgSend->PushBegin(static_cast<std::uint8_t>(msgId >> 16), static_cast<std::int16_t>(msgId));
}

void NetWorkUtils::Push_int8(std::uint8_t value) {
    if (msgSend) msgSend->PushByte(value);
}
void NetWorkUtils::Push_int16(std::int16_t value) {
    if (msgSend) msgSend->PushShort(value);
}
void NetWorkUtils::Push_uint16(std::uint16_t value) {
    if (msgSend) msgSend->PushUShort(value);
}
void NetWorkUtils::Push_int32(std::int32_t value) {
    if (msgSend) msgSend->PushInt(value);
}
void NetWorkUtils::Push_int64(std::int64_t value) {
    if (msgSend) msgSend->PushInt64(value);
}
void NetWorkUtils::Push_string(const std::string& value) {
    if (msgSend) msgSend->PushString(value);
}

void NetWorkUtils::SendMsg() {
    // Lets go of the packet before sending, since it returns to the pool and may be lent to
    // another sender.
    if (const auto message = std::exchange(msgSend, nullptr)) message->SendMessage();
}

}  // namespace game
