/*
 * Keeps a frame in one growing buffer with a cursor for both writing and reading and an end mark.
 * A frame to send goes through PushBegin, the pushes and SendMessage, which fills in the header
 * and returns the packet to the pool. A received one goes through CopyData, the reads of category
 * and id, then BeginReadData. Bytes behind the end are kept 0 when a frame is cut or replaced.
 */
#include "net/messages/MsgPacket.h"

#include <limits>

#include "core/util/Debuger.h"
#include "net/messages/MsgName.h"
#include "net/messages/MsgPacketMgr.h"
#include "net/socket/CSymmetricEncrypt.h"
#include "net/socket/NetManager.h"

namespace game {

// At least one byte, because MakeRoom doubles the size and would never get on from 0.
MsgPacket::MsgPacket(int size) : buffer_(static_cast<std::size_t>(std::max(size, 1))) {}

// ---- building ----

void MsgPacket::PushBegin(std::uint8_t category, std::int16_t id) {
    const NetManager* connection = NetManager::Instance();
    isSealed_ = connection != nullptr && connection->m_bEncrypt;
    cursor_ = 0;
    if (isSealed_) {
        PushByte(MsgDef::c_msg_new_header_flag1);
        PushByte(MsgDef::c_msg_new_header_flag2);
        // The zeros hold the places of the check value and the lengths until CRCMsg and UpdateLen
        // fill them.
        PushInt(0);
        PushShort(0);
        PushByte(category);
        PushShort(id);
        PushShort(0);
        PushByte(0);
    } else {
        PushByte(MsgDef::c_msg_header_flag);
        PushByte(category);
        PushShort(id);
        PushShort(0);
    }
    EndAtCursor();
}

void MsgPacket::PushString(engine::GivenText value) {
    // A longer text makes a frame that is too long to be sent.
    PushUShort(static_cast<std::uint16_t>(value.size()));
    // With 70000 bytes the count wraps to 4464, but all bytes are added, so SendMessage sees the
    // true size and refuses the frame.
    std::memcpy(Grow(value.size()), value.data(), value.size());
}

void MsgPacket::SendMessage() {
    UpdateLen();
    if (end_ > std::numeric_limits<std::int16_t>::max()) {
        // The category stands at byte 8 of the long header and byte 1 of the short one, with the
        // id right behind it.
        const char* kind = buffer_.data() + (isSealed_ ? 8 : 1);
        std::int16_t id = 0;
        std::memcpy(&id, kind + 1, sizeof(id));
        Debuger::LogErrorFormat("{}) is too long to be sent: {} bytes",
                                MsgName::Instance().getName(static_cast<std::uint8_t>(*kind), id),
                                end_);
    } else if (NetManager* connection = NetManager::Instance()) {
        // The check value is taken over the masked bytes, so masking comes first.
        if (isSealed_) {
            EncryptMsg();
            CRCMsg();
        }
        connection->SendMessage(Bytes(), static_cast<std::int32_t>(end_));
    }
    Clear();
}

// The frame ends at the cursor: a short header and one Int32 give 6 + 4 = 10. The long header
// carries the length twice.
void MsgPacket::UpdateLen() {
    EndAtCursor();
    const auto length = static_cast<std::uint16_t>(end_);
    MakeRoom(MsgDef::s_new_msg_head_len);
    if (isSealed_) {
        std::memcpy(buffer_.data() + 6, &length, sizeof(length));
        std::memcpy(buffer_.data() + 11, &length, sizeof(length));
    } else {
        std::memcpy(buffer_.data() + 4, &length, sizeof(length));
    }
}

void MsgPacket::EncryptMsg() {
    if (!isSealed_) return;
    CSymmetricEncrypt::Instance().Mask(buffer_.data() + HeaderLength(), Payload().size());
}

void MsgPacket::CRCMsg() {
    if (!isSealed_ || end_ < MsgDef::s_new_msg_head_len) return;
    const std::uint32_t value = CSymmetricEncrypt::CheckValue(Bytes());
    std::memcpy(buffer_.data() + 2, &value, sizeof(value));
}

// ---- reading ----

void MsgPacket::CopyData(std::string_view frame, bool isEncryptHead) {
    cursor_ = 0;
    EndAtCursor();
    if (frame.size() > buffer_.size()) buffer_.resize(frame.size());
    std::ranges::copy(frame, buffer_.begin());
    end_ = frame.size();
    isSealed_ = bEncryptHead = isEncryptHead;
    // At the category. Reading it and the id leads to byte 11 or 4, so BeginReadData must still
    // skip the rest of the header.
    cursor_ = isEncryptHead ? 8 : 1;
}

void MsgPacket::BeginReadData() { cursor_ = HeaderLength(); }

std::optional<std::string> MsgPacket::PopString() {
    const std::size_t count = PopUShort();
    const char* bytes = Take(count);
    // A count of 0 inside the frame gives an empty text, not nothing.
    if (bytes == nullptr) return std::nullopt;
    return std::string(bytes, count);
}

// ---- the buffer ----

int MsgPacket::BufIndex() {
    MakeRoom(cursor_ + 1);
    return static_cast<int>(cursor_);
}

void MsgPacket::SetBufIndex(int index) {
    cursor_ = static_cast<std::size_t>(std::clamp<int>(index, 0, MsgDef::MAX));
}

// The pointer holds until the buffer next grows. Writing over earlier bytes does not shorten the
// frame.
char* MsgPacket::Grow(std::size_t count) {
    const std::size_t from = cursor_;
    cursor_ += count;
    MakeRoom(cursor_);
    end_ = std::max(end_, cursor_);
    return buffer_.data() + from;
}

void MsgPacket::MakeRoom(std::size_t end) {
    if (end < buffer_.size()) return;
    std::size_t size = buffer_.size();
    while (size <= end) size *= 2;
    buffer_.resize(size);
}

void MsgPacket::EndAtCursor() {
    MakeRoom(cursor_);
    if (cursor_ < end_) std::memset(buffer_.data() + cursor_, 0, end_ - cursor_);
    end_ = cursor_;
}

void MsgPacket::Clear() {
    cursor_ = 0;
    EndAtCursor();
    bEncryptHead = isSealed_ = false;
    msgCate = 0;
    msgID = 0;
    // Comes last: once it is back in the pool, another thread may take the packet.
    MsgPacketMgr::Instance().TakeBack(*this);
}

}  // namespace game
