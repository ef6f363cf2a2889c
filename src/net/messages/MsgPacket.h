#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"
#include "net/messages/Msg.h"
#include "net/messages/MsgDef.h"

namespace game {

/// One frame between the client and the game server: built field by field and sent, or received and
/// read field by field, in the order that protocol/messages.txt gives. `Push` and `Pop` in
/// MessageFields.h take whole messages.
///
/// A read beyond the end of the frame gives 0, or no text, and still moves on.
class MsgPacket {
public:
    explicit MsgPacket(int size = MsgDef::Default);

    // ---- building ----

    /// Starts a frame, in the form that the connection uses now.
    void PushBegin(std::uint8_t category, std::int16_t id);
    void PushByte(std::uint8_t value) { PushNumber(value); }
    void PushShort(std::int16_t value) { PushNumber(value); }
    void PushUShort(std::uint16_t value) { PushNumber(value); }
    void PushInt(std::int32_t value) { PushNumber(value); }
    void PushInt64(std::int64_t value) { PushNumber(value); }
    void PushFloat(float value) { PushNumber(value); }
    /// A count of its bytes, then the text in UTF-8.
    void PushString(engine::GivenText value);
    template <class T>
    void PushNumber(T value) {
        std::memcpy(Grow(sizeof(T)), &value, sizeof(T));
    }

    /// Completes the frame, sends it and gives the packet back; don't touch it afterwards. A frame
    /// that is too long for its length field is logged and not sent.
    void SendMessage();
    // The steps of sending, which scripts may also take one by one: the lengths in the header, the
    // mask over the payload, the check value over all of it.
    void UpdateLen();
    void EncryptMsg();
    void CRCMsg();

    // ---- reading ----

    /// Takes in a received frame. The next read gives its category, the one after that its id.
    void CopyData(std::string_view frame, bool isEncryptHead);
    /// Goes to the first field.
    void BeginReadData();
    std::uint8_t PopByte() { return PopNumber<std::uint8_t>(); }
    std::int16_t PopShort() { return PopNumber<std::int16_t>(); }
    std::uint16_t PopUShort() { return PopNumber<std::uint16_t>(); }
    std::int32_t PopInt() { return PopNumber<std::int32_t>(); }
    std::int64_t PopInt64() { return PopNumber<std::int64_t>(); }
    float PopFloat() { return PopNumber<float>(); }
    /// Nothing when the frame ends before the text does.
    std::optional<std::string> PopString();
    template <class T>
    T PopNumber() {
        T value = 0;
        if (const char* bytes = Take(sizeof(T))) std::memcpy(&value, bytes, sizeof(T));
        return value;
    }
    /// The next bytes where they are; null when they reach beyond the frame.
    const char* Take(std::size_t count) {
        const std::size_t from = cursor_;
        cursor_ += count;
        return cursor_ <= end_ ? buffer_.data() + from : nullptr;
    }
    /// How many bytes are left to read.
    std::size_t Left() const { return end_ - std::min(cursor_, end_); }

    /// The frame as far as it is built, or as it came.
    std::string_view Bytes() const { return {buffer_.data(), end_}; }
    /// The fields alone.
    std::string_view Payload() const { return Bytes().substr(std::min(HeaderLength(), end_)); }

    /// The next byte to write or read. Asking for it makes room there.
    int BufIndex();
    void SetBufIndex(int index);
    /// The size of the buffer, not of the frame.
    int Length() const { return static_cast<int>(buffer_.size()); }

    /// Empties the packet and gives it back to the pool.
    void Clear();

    bool bEncryptHead = false;  // a received frame has the long header
    std::uint8_t msgCate = 0;   // of a received frame
    std::int16_t msgID = 0;
    bool IsUsed = true;  // lent out by the pool

private:
    friend class MsgPacketMgr;

    std::size_t HeaderLength() const {
        return isSealed_ ? MsgDef::s_new_msg_head_len : MsgDef::s_msg_head_len;
    }
    /// Room for so many bytes at the cursor, which moves behind them.
    char* Grow(std::size_t count);
    void MakeRoom(std::size_t end);
    void EndAtCursor();

    std::vector<char> buffer_;  // 0 from `end_` on
    std::size_t cursor_ = 0;
    std::size_t end_ = 0;      // of the frame
    bool isSealed_ = false;    // begun with the long header
    std::uint64_t place_ = 0;  // in the pool; 0 outside
};

}  // namespace game
