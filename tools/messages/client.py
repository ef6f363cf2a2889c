"""Writes what the client needs of the protocol: the categories, a struct per record and message, and
a table of all of them for logs. Each category has a header: MC_Scene is in SceneMessages.h.

    client.py protocol/messages.txt <folder>
"""

import os
import sys

from protocol import Protocol

CPP_TYPES = {
    "byte": "std::uint8_t",
    "int16": "std::int16_t",
    "uint16": "std::uint16_t",
    "int32": "std::int32_t",
    "uint32": "std::uint32_t",
    "int64": "std::int64_t",
    "string": "std::string",
    "MsgBuffer": "MsgBuffer",
}
KINDS = {name: name[0].upper() + name[1:] for name in CPP_TYPES}


def member(field):
    cpp_type = CPP_TYPES.get(field.type.name, field.type.name)
    is_number = cpp_type.startswith("std::") and cpp_type != "std::string"
    if field.type.has_text:
        cpp_type = f"WithText<{cpp_type}>"
    if field.type.is_list:
        return f"std::vector<{cpp_type}> {field.name};"
    return f"{cpp_type} {field.name}{' = 0' if is_number else ''};"


def struct(record, constants=()):
    lines = [*constants, *map(member, record.fields)]
    if record.fields:
        visits = " ".join(f"visit(self.{field.name});" for field in record.fields)
        # Inlined, a reader stays in registers.
        lines.append("[[gnu::always_inline]] static void VisitFields(auto& self, auto&& visit) "
                     f"{{ {visits} }}")
    else:
        lines.append("static void VisitFields(auto&, auto&&) {}")
    return f"\nstruct {record.name} {{\n" + "".join(f"    {line}\n" for line in lines) + "};\n"


def categories(protocol):
    yield "#pragma once\n\n#include <cstdint>\n\nnamespace game {\n\n"
    yield "/// The categories of messages. Each says who handles them.\nenum Msg : std::uint8_t {\n"
    yield "".join(f"    {name} = {value},\n" for name, value in protocol.categories.items())
    yield "};\n\n}  // namespace game\n"


def records(protocol):
    yield "#pragma once\n\n#include <cstdint>\n#include <string>\n#include <vector>\n\n"
    yield "namespace game {\n\n// What messages carry. Scripts and game data know the same records.\n"
    yield from map(struct, protocol.records_in_order())
    yield "\n}  // namespace game\n"


def messages(protocol, category):
    yield '#pragma once\n\n#include "net/messages/Msg.h"\n#include "net/messages/MsgBuffer.h"\n'
    yield '#include "net/messages/Records.h"\n#include "net/messages/WithText.h"\n\nnamespace game {\n'
    for message in protocol.messages.values():
        if message.category == protocol.categories[category]:
            yield struct(message, [
                f"static constexpr Msg Category = {category};",
                f"static constexpr std::int16_t Id = {message.id};"])
    yield "\n}  // namespace game\n"


def table(protocol):
    """One flat list of fields; a record or message names its part of it."""
    in_order = protocol.records_in_order()
    numbers = {record.name: number for number, record in enumerate(in_order)}
    fields, parts = [], []
    for record in (*in_order, *protocol.messages.values()):
        parts.append(f"{{kFields + {len(fields)}, {len(record.fields)}}}")
        for field in record.fields:
            kind = KINDS.get(field.type.name, "Record")
            flags = (field.type.has_text, field.type.is_list, field.is_secret)
            values = [f'"{field.name}"', f"FieldKind::{kind}", numbers.get(field.type.name, -1)]
            values += [str(flag).lower() for flag in flags]
            fields.append(f"    {{{', '.join(map(str, values))}}},\n")

    yield '#include "net/messages/MessageTable.h"\n\nnamespace game {\n\nnamespace {\n\n'
    yield "constexpr FieldShape kFields[] = {\n" + "".join(fields) + "};\n\n"
    yield "constexpr std::span<const FieldShape> kRecords[] = {\n"
    yield "".join(f"    {part},\n" for part in parts[: len(in_order)]) + "};\n\n"
    yield "constexpr MessageShape kMessages[] = {\n"
    for (key, message), part in sorted(
            zip(protocol.messages.items(), parts[len(in_order) :]), key=lambda pair: pair[0][0]):
        yield f'    {{{key[0] << 16 | key[1]}, "{message.name}", {part}}},\n'
    yield "};\n\n}  // namespace\n\n"
    yield "std::span<const MessageShape> AllMessages() { return kMessages; }\n"
    yield "std::span<const FieldShape> RecordFields(int record) { return kRecords[record]; }\n"
    yield "\n}  // namespace game\n"


def main():
    description, folder = sys.argv[1:]
    protocol = Protocol(description)
    files = {"Msg.h": categories(protocol), "Records.h": records(protocol),
             "MessageTable.cpp": table(protocol)}
    for category in protocol.categories:
        files[f"{category.removeprefix('MC_')}Messages.h"] = messages(protocol, category)
    for name, text in files.items():
        with open(os.path.join(folder, name), "w", encoding="utf-8") as file:
            file.writelines(text)


main()
