// Takes any bytes for what a game server sends, cuts them into frames and reads those as messages.
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/ByteReader.h"
#include "net/messages/CrossMessages.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/MessageFields.h"
#include "net/messages/MessageText.h"
#include "net/messages/SceneMessages.h"
#include "net/messages/TeamMessages.h"
#include "net/messages/WorldMessages.h"
#include "net/socket/FrameReader.h"

namespace game {
namespace {

/// What was read must survive being written and read again.
template <class Message>
void Read(MsgPacket& packet) {
    if (packet.msgCate != Message::Category || packet.msgID != Message::Id) return;
    const auto write = [](const Message& message) {
        MsgPacket written;
        written.PushBegin(Message::Category, Message::Id);
        Push(written, message);
        return written;
    };
    packet.BeginReadData();
    MsgPacket once = write(Pop<Message>(packet));
    once.BeginReadData();
    if (write(Pop<Message>(once)).Bytes() != once.Bytes()) __builtin_trap();
}

void ReadAll(std::span<const char> bytes) {
    FrameReader reader;
    std::vector<std::shared_ptr<MsgPacket>> packets;
    try {
        while (!bytes.empty()) {
            const std::size_t count = std::min(bytes.size(), reader.Room().size());
            std::ranges::copy(bytes.first(count), reader.Room().begin());
            reader.Take(count, packets);
            bytes = bytes.subspan(count);
        }
    } catch (const engine::DataError&) {
        // is what they are
    }
    for (const auto& packet : packets) {
        packet->msgCate = packet->PopByte();
        packet->msgID = packet->PopShort();
        MessageText(*packet);
        Read<MsgEnterServerResponse>(*packet);     // a text after each record
        Read<MsgMeetEntityExDataNotify>(*packet);  // many lists
        Read<MsgTeamListInfoNotify>(*packet);      // lists in lists
        Read<MsgSyncWorldBossNotify>(*packet);
        Read<MsgCrossPackChatMsg>(*packet);          // a frame of its own
        Read<MsgCrossSendRoleDataRequest>(*packet);  // most of it
        packet->Clear();
    }
}

}  // namespace
}  // namespace game

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    game::ReadAll({reinterpret_cast<const char*>(data), size});
    return 0;
}
