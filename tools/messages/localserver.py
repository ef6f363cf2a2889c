"""Writes what the local server needs of the protocol: a struct per record and message, and a table
of all of them for logs and for messages that are given as text.

    localserver.py protocol/messages.txt Messages.h MessageTable.cpp
"""

import sys

from protocol import Protocol

CPP_TYPES = {
    "byte": ("std::uint8_t", "Byte"),
    "int16": ("std::int16_t", "Int16"),
    "uint16": ("std::uint16_t", "Uint16"),
    "int32": ("std::int32_t", "Int32"),
    "uint32": ("std::uint32_t", "Uint32"),
    "int64": ("std::int64_t", "Int64"),
    "string": ("std::string", "String"),
    "MsgBuffer": ("std::string", "Buffer"),
}


def member(field):
    cpp_type, _ = CPP_TYPES.get(field.type.name, (field.type.name, None))
    is_number = cpp_type.startswith("std::") and cpp_type != "std::string"
    if field.type.has_text:
        cpp_type = f"std::pair<{cpp_type}, std::string>"
    if field.type.is_list:
        return f"std::vector<{cpp_type}> {field.name};"
    return f"{cpp_type} {field.name}{' = 0' if is_number else ''};"


def struct(record, lines):
    fields = ", ".join(f"self.{field.name}" for field in record.fields)
    body = [*lines, *map(member, record.fields)]
    self = " self" if fields else ""
    body.append(f"static auto Fields(auto&{self}) {{ return std::tie({fields}); }}")
    return f"struct {record.name} {{\n" + "".join(f"    {line}\n" for line in body) + "};\n"


def header(protocol):
    yield "#pragma once\n\n#include <cstdint>\n#include <string>\n#include <tuple>\n"
    yield '#include <utility>\n#include <vector>\n\n#include "localserver/wire/MessageTable.h"\n\n'
    yield "namespace game::server {\n\n"
    for record in protocol.records_in_order():
        yield "\n" + struct(record, [])
    for message in protocol.messages.values():
        kind = f"static constexpr MessageKind kKind{{{message.category}, {message.id}}};"
        yield "\n" + struct(message, [kind])
    yield "\n}  // namespace game::server\n"


def table(protocol):
    """One flat list of fields; a record or message names its part of it."""
    records = protocol.records_in_order()
    numbers = {record.name: number for number, record in enumerate(records)}
    fields, parts = [], []
    for record in (*records, *protocol.messages.values()):
        parts.append(f"{{kFields + {len(fields)}, {len(record.fields)}}}")
        for field in record.fields:
            _, kind = CPP_TYPES.get(field.type.name, (None, "Record"))
            flags = (field.type.has_text, field.type.is_list, field.is_secret)
            values = [f'"{field.name}"', f"FieldType::{kind}", numbers.get(field.type.name, -1)]
            values += [str(flag).lower() for flag in flags]
            fields.append(f"    {{{', '.join(map(str, values))}}},\n")

    yield '#include "localserver/wire/MessageTable.h"\n\nnamespace game::server {\n\n'
    yield "namespace {\n\nconstexpr FieldShape kFields[] = {\n" + "".join(fields) + "};\n\n"
    yield "constexpr std::span<const FieldShape> kRecords[] = {\n"
    yield "".join(f"    {part},\n" for part in parts[: len(records)]) + "};\n\n"
    yield "constexpr MessageShape kMessages[] = {\n"
    for message, part in zip(protocol.messages.values(), parts[len(records) :]):
        yield f'    {{{{{message.category}, {message.id}}}, "{message.name}", {part}}},\n'
    yield "};\n\n}  // namespace\n\n"
    yield "std::span<const MessageShape> AllMessages() { return kMessages; }\n"
    yield "std::span<const FieldShape> RecordFields(int record) { return kRecords[record]; }\n"
    yield "\n}  // namespace game::server\n"


def main():
    description, header_path, table_path = sys.argv[1:]
    protocol = Protocol(description)
    for path, text in ((header_path, header(protocol)), (table_path, table(protocol))):
        with open(path, "w", encoding="utf-8") as file:
            file.writelines(text)


main()
