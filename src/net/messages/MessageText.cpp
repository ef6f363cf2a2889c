/*
 * Turns a frame into a line of text by walking its payload with the table of field shapes.
 * MessageText finds the shape by key, then AddFields, AddField and AddValue read the bytes in wire
 * order through one shared ByteReader. Each must consume exactly what its field takes, or all
 * later fields shift.
 */
#include "net/messages/MessageText.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <span>
#include <string_view>

#include "engine/base/ByteReader.h"
#include "net/messages/MessageTable.h"

namespace game {

namespace {

using engine::ByteReader;

// Declared ahead because records nest: AddValue calls back into AddFields.
void AddFields(std::string& text, std::span<const FieldShape> fields, ByteReader& bytes);

void AddNumber(std::string& text, std::int64_t number) { text += std::to_string(number); }

void AddValue(std::string& text, const FieldShape& field, ByteReader& bytes) {
    switch (field.kind) {
        case FieldKind::Byte:
            return AddNumber(text, bytes.Read<std::uint8_t>());
        case FieldKind::Int16:
            return AddNumber(text, bytes.Read<std::int16_t>());
        case FieldKind::Uint16:
            return AddNumber(text, bytes.Read<std::uint16_t>());
        case FieldKind::Int32:
            return AddNumber(text, bytes.Read<std::int32_t>());
        case FieldKind::Uint32:
            return AddNumber(text, bytes.Read<std::uint32_t>());
        case FieldKind::Int64:
            return AddNumber(text, bytes.Read<std::int64_t>());
        case FieldKind::String:
            // The count is read first, then that many bytes. `:?` quotes and escapes the text, so
            // a line break in it can't split the log line.
            text += fmt::format("{:?}", bytes.Take(bytes.Read<std::uint16_t>()));
            return;
        case FieldKind::MsgBuffer:
            text += fmt::format("({} bytes)", bytes.Take(bytes.Read<std::uint16_t>()).size());
            return;
        case FieldKind::Record:
            text += '{';
            AddFields(text, RecordFields(field.record), bytes);
            text += '}';
            return;
    }
}

void AddField(std::string& text, const FieldShape& field, ByteReader& bytes) {
    // A list's count comes before its values; 0 or a negative count prints "[]".
    const int count = field.isList ? bytes.Read<std::int16_t>() : 1;
    if (field.isList) text += '[';
    for (int i = 0; i < count; ++i) {
        if (i > 0) text += ", ";
        AddValue(text, field, bytes);
        // The text is not shown, but must be skipped to reach the next value.
        if (field.hasText) bytes.Take(bytes.Read<std::uint16_t>());
    }
    if (field.isList) text += ']';
}

void AddFields(std::string& text, std::span<const FieldShape> fields, ByteReader& bytes) {
    for (const FieldShape& field : fields) {
        if (&field != fields.data()) text += ' ';
        text += fmt::format("{}=", field.name);
        // A secret is still read, so that the reader moves past it; then all that was added from
        // here on is replaced.
        const std::size_t begin = text.size();
        AddField(text, field, bytes);
        if (field.isSecret) text.replace(begin, std::string::npos, "(secret)");
    }
}

}  // namespace

std::string MessageText(const MsgPacket& packet) {
    const std::int32_t key = packet.msgCate << 16 | packet.msgID;
    const std::span<const MessageShape> all = AllMessages();
    // Binary search, which relies on the table being sorted by key. It gives the first key not
    // below the wanted one, hence the check for equality.
    const auto found = std::ranges::lower_bound(all, key, {}, &MessageShape::key);
    if (found == all.end() || found->key != key) {
        return fmt::format("{}/{} is not a known message", packet.msgCate, packet.msgID);
    }
    std::string text(found->name);
    if (!found->fields.empty()) text += ' ';
    try {
        // Starts at the first field wherever the packet's own cursor stands, so a partly read
        // message prints in full.
        ByteReader bytes(packet.Payload());
        AddFields(text, found->fields, bytes);
    } catch (const engine::DataError&) {
        // The fields gathered before the end stay in the line.
        text += "... ends too early";
    }
    return text;
}

}  // namespace game
