#pragma once

#include <compare>
#include <cstdint>
#include <span>
#include <string_view>

namespace game::server {

/// What tells one kind of message from the others.
struct MessageKind {
    std::uint8_t category = 0;
    std::int16_t id = 0;

    auto operator<=>(const MessageKind&) const = default;
};

enum class FieldType { Byte, Int16, Uint16, Int32, Uint32, Int64, String, Buffer, Record };

struct FieldShape {
    std::string_view name;
    FieldType type;
    int record;    // its number, or -1
    bool hasText;  // a text of its own follows each value
    bool isList;
    bool isSecret;
};

struct MessageShape {
    MessageKind kind;
    std::string_view name;
    std::span<const FieldShape> fields;
};

// Generated from protocol/messages.txt.
std::span<const MessageShape> AllMessages();
std::span<const FieldShape> RecordFields(int record);

}  // namespace game::server
