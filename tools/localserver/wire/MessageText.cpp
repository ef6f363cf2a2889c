#include "localserver/wire/MessageText.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <nlohmann/json.hpp>
#include <span>

#include "localserver/wire/Bytes.h"

namespace game::server {

namespace {

using Json = nlohmann::ordered_json;
using Fields = std::span<const FieldShape>;

Json ReadFields(ByteReader& in, Fields fields);
void WriteFields(ByteWriter& out, Fields fields, const Json& values);

Json ReadValue(ByteReader& in, const FieldShape& field) {
    switch (field.type) {
        case FieldType::Byte:
            return in.Number<std::uint8_t>();
        case FieldType::Int16:
            return in.Number<std::int16_t>();
        case FieldType::Uint16:
            return in.Number<std::uint16_t>();
        case FieldType::Int32:
            return in.Number<std::int32_t>();
        case FieldType::Uint32:
            return in.Number<std::uint32_t>();
        case FieldType::Int64:
            return in.Number<std::int64_t>();
        case FieldType::String:
            return in.Text();
        case FieldType::Buffer:
            return fmt::format("{} bytes", in.Text().size());
        case FieldType::Record:
            break;
    }
    Json record = ReadFields(in, RecordFields(field.record));
    if (field.hasText) record[""] = in.Text();
    return record;
}

Json ReadFields(ByteReader& in, Fields fields) {
    Json values = Json::object();
    for (const FieldShape& field : fields) {
        try {
            Json value;
            if (field.isList) {
                value = Json::array();
                const int count = in.Number<std::int16_t>();
                for (int i = 0; i < count; ++i) value.push_back(ReadValue(in, field));
            } else {
                value = ReadValue(in, field);
            }
            if (!field.isSecret) values[std::string(field.name)] = std::move(value);
        } catch (const BadBytes& error) {
            throw BadBytes(fmt::format("{}: {}", field.name, error.what()));
        }
    }
    return values;
}

template <class T>
void WriteNumber(ByteWriter& out, const Json& value) {
    if (value.is_null()) return out.Number(T{0});
    const auto number = value.get<std::int64_t>();
    if (static_cast<std::int64_t>(static_cast<T>(number)) != number) {
        throw BadBytes(fmt::format("{} does not fit", number));
    }
    out.Number(static_cast<T>(number));
}

void WriteValue(ByteWriter& out, const FieldShape& field, const Json& value) {
    switch (field.type) {
        case FieldType::Byte:
            return WriteNumber<std::uint8_t>(out, value);
        case FieldType::Int16:
            return WriteNumber<std::int16_t>(out, value);
        case FieldType::Uint16:
            return WriteNumber<std::uint16_t>(out, value);
        case FieldType::Int32:
            return WriteNumber<std::int32_t>(out, value);
        case FieldType::Uint32:
            return WriteNumber<std::uint32_t>(out, value);
        case FieldType::Int64:
            return WriteNumber<std::int64_t>(out, value);
        case FieldType::String:
        case FieldType::Buffer:
            return out.Text(value.is_null() ? "" : value.get<std::string>());
        case FieldType::Record:
            WriteFields(out, RecordFields(field.record), value);
            if (field.hasText) out.Text(value.value("", ""));
    }
}

void WriteFields(ByteWriter& out, Fields fields, const Json& values) {
    if (!values.is_object() && !values.is_null()) throw BadBytes("not an object of fields");
    for (const auto& [name, value] : values.items()) {
        const bool isKnown = name.empty() || std::ranges::count(fields, name, &FieldShape::name);
        if (!isKnown) throw BadBytes(fmt::format("there is no field {}", name));
    }
    for (const FieldShape& field : fields) {
        const auto found = values.find(std::string(field.name));
        const Json value = found == values.end() ? Json() : *found;
        if (field.isList) {
            out.Count(value.size());
            for (const Json& element : value) WriteValue(out, field, element);
        } else {
            WriteValue(out, field, value);
        }
    }
}

}  // namespace

const MessageShape* FindMessage(MessageKind kind) {
    const auto all = AllMessages();
    const auto found = std::ranges::lower_bound(all, kind, {}, &MessageShape::kind);
    return found != all.end() && found->kind == kind ? &*found : nullptr;
}

const MessageShape* FindMessage(std::string_view nameOrNumbers) {
    for (const MessageShape& message : AllMessages()) {
        if (message.name == nameOrNumbers ||
            fmt::format("{}/{}", message.kind.category, message.kind.id) == nameOrNumbers) {
            return &message;
        }
    }
    return nullptr;
}

std::string TextOf(const MessageShape& message, std::string_view payload) {
    ByteReader in(payload);
    const Json values = ReadFields(in, message.fields);
    if (in.Left() > 0) throw BadBytes(fmt::format("{} bytes too many", in.Left()));
    return fmt::format("{} {}", message.name,
                       values.dump(-1, ' ', false, Json::error_handler_t::replace));
}

std::string PayloadOf(const MessageShape& message, const Json& fields) {
    ByteWriter out;
    try {
        WriteFields(out, message.fields, fields);
    } catch (const Json::exception& error) {
        throw BadBytes(error.what());
    }
    return std::move(out.bytes);
}

}  // namespace game::server
