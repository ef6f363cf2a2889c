"""Reads protocol/messages.txt, which also explains the format, and refuses what makes no sense."""

import re
from dataclasses import dataclass

PLAIN_TYPES = ("byte", "int16", "uint16", "int32", "uint32", "int64", "string", "MsgBuffer")


@dataclass(frozen=True)
class Type:
    name: str  # a plain type or a record
    has_text: bool  # a text of its own follows the record
    is_list: bool


@dataclass(frozen=True)
class Field:
    name: str
    type: Type
    is_secret: bool


@dataclass(frozen=True)
class Record:
    name: str
    fields: tuple[Field, ...]


@dataclass(frozen=True)
class Message(Record):
    category: int
    id: int


class Protocol:
    def __init__(self, path):
        self.categories: dict[str, int] = {}
        self.records: dict[str, Record] = {}
        self.messages: dict[tuple[int, int], Message] = {}
        with open(path, encoding="utf-8") as file:
            for number, line in enumerate(file, 1):
                words = line.split("#")[0].split()
                try:
                    if words:
                        self._read(words)
                except ValueError as error:
                    raise SystemExit(f"{path}:{number}: {error}") from None
        self._check_types(path)

    def records_in_order(self):
        """Every record after those that it holds."""
        ordered: dict[str, Record] = {}

        def add(record, holders=()):
            if record.name in holders:
                raise SystemExit(f"the record {record.name} holds itself")
            for name in (f.type.name for f in record.fields if f.type.name in self.records):
                add(self.records[name], (*holders, record.name))
            ordered.setdefault(record.name, record)

        for record in self.records.values():
            add(record)
        return list(ordered.values())

    def _read(self, words):
        match words:
            case ["category", value, name]:
                self._add(self.categories, name, int(value))
            case ["record", name, *fields]:
                self._add(self.records, name, Record(name, _fields(fields)))
            case [numbers, name, *fields]:
                category, number = map(int, numbers.split("/"))
                if category not in self.categories.values():
                    raise ValueError(f"no category {category}")
                if any(name == message.name for message in self.messages.values()):
                    raise ValueError(f"{name} stands twice")
                message = Message(name, _fields(fields), category, number)
                self._add(self.messages, (category, number), message)
            case _:
                raise ValueError("neither a category nor a record nor a message")

    @staticmethod
    def _add(table, key, value):
        if key in table:
            raise ValueError(f"{key} stands twice")
        table[key] = value

    def _check_types(self, path):
        known = {*PLAIN_TYPES, *self.records}
        for record in (*self.records.values(), *self.messages.values()):
            for field in record.fields:
                if field.type.name not in known:
                    name = f"{record.name}.{field.name}"
                    raise SystemExit(f"{path}: {name}: no type {field.type.name}")


def _fields(words):
    fields = []
    for word in words:
        match = re.fullmatch(r"(\w+):(\w+)(\+string)?(\[\])?(!)?", word)
        if not match:
            raise ValueError(f"{word} is not <field>:<type>")
        name, type_name, *flags = match.groups()
        has_text, is_list, is_secret = map(bool, flags)
        fields.append(Field(name, Type(type_name, has_text, is_list), is_secret))
    if len({field.name for field in fields}) < len(fields):
        raise ValueError("two fields have one name")
    return tuple(fields)
