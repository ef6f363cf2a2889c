#include "localserver/wire/Frame.h"

#include <fmt/format.h>

#include <array>
#include <cstddef>

#include "localserver/wire/Bytes.h"

namespace game::server {

namespace {

constexpr std::uint8_t kPlainMark = 47;
constexpr std::uint8_t kSealedMark = 27;
constexpr std::uint8_t kSealedMark2 = 20;
constexpr std::size_t kPlainHeader = 6;
constexpr std::size_t kSealedHeader = 14;
constexpr std::size_t kCheckValueAt = 2;

/// CRC-16/MODBUS.
std::uint16_t Crc16(std::string_view bytes) {
    static constexpr auto kTable = [] {
        std::array<std::uint16_t, 256> table{};
        for (std::size_t i = 0; i < table.size(); ++i) {
            std::uint32_t value = static_cast<std::uint32_t>(i);
            for (int bit = 0; bit < 8; ++bit) value = value >> 1 ^ (value & 1 ? 0xA001u : 0u);
            table[i] = static_cast<std::uint16_t>(value);
        }
        return table;
    }();
    std::uint32_t crc = 0xFFFF;
    for (const char byte : bytes) {
        crc = crc >> 8 ^ kTable[(crc ^ static_cast<std::uint8_t>(byte)) & 0xFF];
    }
    return static_cast<std::uint16_t>(crc);
}

/// Of a whole frame whose own check value is still 0.
std::uint32_t CheckValue(std::string_view frame, std::uint32_t mask) {
    const std::uint32_t header = Crc16(frame.substr(0, kSealedHeader));
    const std::uint32_t payload = Crc16(frame.substr(kSealedHeader));
    const std::uint32_t merged =
        payload >> 8 | (header >> 8) << 8 | (payload & 0xFF) << 16 | (header & 0xFF) << 24;
    return merged ^ mask;
}

void SetCheckValue(std::string& frame, std::uint32_t value) {
    ByteWriter out;
    out.Number(value);
    frame.replace(kCheckValueAt, out.bytes.size(), out.bytes);
}

std::int16_t LengthOf(std::size_t header, std::string_view payload) {
    const std::size_t length = header + payload.size();
    if (length > INT16_MAX) throw BadBytes("a frame is longer than its length can tell");
    return static_cast<std::int16_t>(length);
}

std::size_t CheckedLength(std::int16_t length, std::size_t header) {
    if (length < static_cast<int>(header)) {
        throw BadBytes(fmt::format("a frame says that it is {} bytes long", length));
    }
    return static_cast<std::size_t>(length);
}

}  // namespace

void MaskPayload(std::string& payload, std::string_view key) {
    if (key.empty()) return;
    for (std::size_t i = 0; i < payload.size(); ++i) {
        payload[i] = static_cast<char>(payload[i] ^ key[i % key.size()]);
    }
}

std::string PlainFrame(MessageKind kind, std::string_view payload) {
    ByteWriter out;
    out.Number(kPlainMark);
    out.Number(kind.category);
    out.Number(kind.id);
    out.Number(LengthOf(kPlainHeader, payload));
    return out.bytes.append(payload);
}

std::string SealedFrame(MessageKind kind, std::string payload, const Seal& seal) {
    const std::int16_t length = LengthOf(kSealedHeader, payload);
    MaskPayload(payload, seal.key);
    ByteWriter out;
    out.Number(kSealedMark);
    out.Number(kSealedMark2);
    out.Number(std::uint32_t{0});
    out.Number(length);
    out.Number(kind.category);
    out.Number(kind.id);
    out.Number(length);
    out.Number(std::uint8_t{0});
    out.bytes += payload;
    SetCheckValue(out.bytes, CheckValue(out.bytes, seal.checkMask));
    return std::move(out.bytes);
}

std::optional<Frame> TakeFrame(std::string& received, const Seal& seal) {
    if (received.empty()) return std::nullopt;
    ByteReader in(received);
    Frame frame;
    const auto mark = in.Number<std::uint8_t>();
    frame.isSealed = mark == kSealedMark;
    if (!frame.isSealed && mark != kPlainMark) {
        throw BadBytes(fmt::format("no frame begins with the byte {}", mark));
    }
    const std::size_t header = frame.isSealed ? kSealedHeader : kPlainHeader;
    if (received.size() < header) return std::nullopt;

    std::size_t length = 0;
    if (frame.isSealed) {
        if (const auto second = in.Number<std::uint8_t>(); second != kSealedMark2) {
            throw BadBytes(fmt::format("no frame begins with the bytes {} {}", mark, second));
        }
        const auto checkValue = in.Number<std::uint32_t>();
        length = CheckedLength(in.Number<std::int16_t>(), header);
        frame.kind = {in.Number<std::uint8_t>(), in.Number<std::int16_t>()};
        if (CheckedLength(in.Number<std::int16_t>(), header) != length) {
            throw BadBytes("a frame tells two different lengths");
        }
        if (received.size() < length) return std::nullopt;
        std::string whole = received.substr(0, length);
        SetCheckValue(whole, 0);
        if (CheckValue(whole, seal.checkMask) != checkValue) {
            throw BadBytes(fmt::format("the check value of message {}/{} is wrong",
                                       frame.kind.category, frame.kind.id));
        }
    } else {
        frame.kind = {in.Number<std::uint8_t>(), in.Number<std::int16_t>()};
        length = CheckedLength(in.Number<std::int16_t>(), header);
        if (received.size() < length) return std::nullopt;
    }
    frame.payload = received.substr(header, length - header);
    if (frame.isSealed) MaskPayload(frame.payload, seal.key);
    received.erase(0, length);
    return frame;
}

}  // namespace game::server
