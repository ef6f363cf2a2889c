#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace game {

enum class FieldKind : std::uint8_t {
    Byte,
    Int16,
    Uint16,
    Int32,
    Uint32,
    Int64,
    String,
    MsgBuffer,
    Record
};

struct FieldShape {
    std::string_view name;
    FieldKind kind;
    std::int16_t record;  // its number, or -1
    bool hasText;         // a text of its own follows each value
    bool isList;
    bool isSecret;
};

struct MessageShape {
    std::int32_t key;  // the category in the upper half, the id in the lower one
    std::string_view name;
    std::span<const FieldShape> fields;
};

// Generated from protocol/messages.txt.

/// In the order of their keys.
std::span<const MessageShape> AllMessages();
std::span<const FieldShape> RecordFields(int record);

}  // namespace game
