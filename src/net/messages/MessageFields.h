#pragma once

#include <algorithm>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "net/messages/MsgBuffer.h"
#include "net/messages/MsgPacketMgr.h"
#include "net/messages/WithText.h"

namespace game {

/// A generated record or message.
template <class T>
concept MessageRecord = requires(T& record) { T::VisitFields(record, [](auto&) {}); };

// ---- reading ----

/// Reads fields one after another. What lies beyond the end is 0 or empty. Nothing takes its
/// address, so it stays in registers.
class FieldReader {
public:
    explicit FieldReader(std::string_view bytes) : at_(bytes.data()), left_(bytes.size()) {}

    std::size_t Left() const { return left_; }

    template <class T>
        requires std::is_arithmetic_v<T>
    void Read(T& value) {
        if (const char* bytes = Take(sizeof(T))) std::memcpy(&value, bytes, sizeof(T));
    }
    void Read(std::string& value) { *this = ReadText(*this, value); }
    void Read(MsgBuffer& value) {
        const std::string_view frame = Text();
        if (frame.empty()) return;
        value.CopyData(frame, frame[0] == MsgDef::c_msg_new_header_flag1);
    }
    template <MessageRecord T>
    [[gnu::always_inline]] void Read(T& record) {
        T::VisitFields(record, [this](auto& field) { this->Read(field); });
    }
    template <class T>
    void Read(WithText<T>& value) {
        Read(static_cast<T&>(value));
        Read(value.text);
    }
    template <class T>
    void Read(std::vector<T>& values) {
        *this = ReadList(*this, values);
    }

private:
    static FieldReader ReadText(FieldReader reader, std::string& value) {
        value = std::string(reader.Text());
        return reader;
    }
    /// The list ends with the frame, whatever its count says.
    template <class T>
    static FieldReader ReadList(FieldReader reader, std::vector<T>& values) {
        std::int16_t count = 0;
        reader.Read(count);
        if (count <= 0) return reader;
        // No element takes less than a byte.
        values.reserve(std::min<std::size_t>(count, reader.Left()));
        for (int i = 0; i < count && reader.Left() > 0; ++i) reader.Read(values.emplace_back());
        return reader;
    }
    /// Null, and the end, when there are fewer.
    const char* Take(std::size_t count) {
        if (count > left_) [[unlikely]] {
            left_ = 0;
            return nullptr;
        }
        left_ -= count;
        return std::exchange(at_, at_ + count);
    }
    std::string_view Text() {
        std::uint16_t count = 0;
        Read(count);
        const char* bytes = Take(count);
        return bytes != nullptr ? std::string_view(bytes, count) : std::string_view();
    }

    const char* at_;
    std::size_t left_;
};

/// Reads a whole message, or one of its records, from where the packet stands:
///
///     const auto answer = Pop<MsgEnterServerResponse>(packet);
///
/// What the frame does not hold stays 0 or empty.
template <class T>
T Pop(MsgPacket& packet) {
    T value{};
    const std::size_t left = packet.Left();
    FieldReader reader(packet.Bytes().substr(packet.Bytes().size() - left));
    reader.Read(value);
    packet.Take(left - reader.Left());
    return value;
}

// ---- writing ----

template <class T>
    requires std::is_arithmetic_v<T>
void Push(MsgPacket& packet, T value) {
    packet.PushNumber(value);
}
inline void Push(MsgPacket& packet, const std::string& value) { packet.PushString(value); }
inline void Push(MsgPacket& packet, const MsgBuffer& value) { packet.PushString(value.Bytes()); }
template <class T>
void Push(MsgPacket& packet, const std::vector<T>& values);
template <class T>
void Push(MsgPacket& packet, const WithText<T>& value);
template <MessageRecord T>
void Push(MsgPacket& packet, const T& record) {
    T::VisitFields(record, [&packet](const auto& field) { Push(packet, field); });
}
template <class T>
void Push(MsgPacket& packet, const WithText<T>& value) {
    Push(packet, static_cast<const T&>(value));
    Push(packet, value.text);
}
/// A list that is too long for its count makes a frame that is too long to be sent.
template <class T>
void Push(MsgPacket& packet, const std::vector<T>& values) {
    packet.PushShort(static_cast<std::int16_t>(values.size()));
    for (const T& value : values) Push(packet, value);
}

/// Sends a message to the game server:
///
///     Send(MsgEnterGameRequest{.pid = pid});
template <class Message>
void Send(const Message& message) {
    const auto packet = MsgPacketMgr::Instance().GetMsgPacket(MsgDef::Default);
    packet->PushBegin(Message::Category, Message::Id);
    Push(*packet, message);
    packet->SendMessage();
}

}  // namespace game
