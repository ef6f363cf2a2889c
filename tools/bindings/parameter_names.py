"""Writes the names of the parameters of all functions that scripts reach, for the list of classes.

    parameter_names.py SRC OUTPUT

The compiler keeps no names of parameters. So the lines of `Describe` in the Bindings.cpp files say
which function stands behind a member, and the headers how its parameters are called.
"""

import re
import sys
from collections import defaultdict
from pathlib import Path

COMMENT_OR_TEXT = re.compile(r'//[^\n]*|/\*.*?\*/|"(?:\\.|[^"\\\n])*"|^[ \t]*#[^\n]*', re.S | re.M)
TYPE = re.compile(r"\b(?:class|struct)\s+(?:\[\[.*?\]\]\s*)?(\w+)[^()]*$")
CAST = re.compile(r"static_cast<.*?\(.*?\)\s*\((.*)\)\s*(?:const)?\s*>\(", re.S)
FUNCTION = re.compile(r"(\w+)\s*\((.*)\)[^()]*$", re.S)


def without_comments(text):
    """Without directives too. A comment such as /*param*/ names an unused parameter, and stays."""
    text = re.sub(r"/\*(\w+)\*/(?!\w)", r"\1", text)
    return COMMENT_OR_TEXT.sub(lambda match: match[0] if match[0][0] == '"' else " ", text)


def without_template_arguments(text):
    while (shorter := re.sub(r"(?<=\w)<[^<>]*>", "", text)) != text:
        text = shorter
    return text


def split(parameters):
    """At the commas that stand outside of all brackets."""
    parts, depth, begin = [], 0, 0
    for i, letter in enumerate(parameters):
        if letter in "(<{[":
            depth += 1
        elif letter in ")>}]":
            depth -= 1
        elif letter == "," and depth == 0:
            parts.append(parameters[begin:i])
            begin = i + 1
    parts.append(parameters[begin:])
    return [part.strip() for part in parts if part.strip() not in ("", "void")]


def plain(kind):
    return re.sub(r"\bconst\b|\b\w+::|[\s&]", "", kind)


def parameter(text):
    """Its type, for comparisons, and its name, which may be missing."""
    text = re.sub(r"\[\[.*?\]\]", "", text.split("=")[0]).strip()
    if "..." in text:
        return text, ""
    named = re.fullmatch(r"(.*[\s&*>])(\w+)", text, re.S)
    if named and named[2] not in ("const", "int", "float", "double", "bool", "char"):
        return plain(named[1]), named[2]
    return plain(text), ""


def read_declarations(text, functions, fields):
    """Adds what the text declares: (class, function) -> whether it is called without an object,
    and its parameters; and class -> its fields."""
    scopes, statement, round_depth, skipped = [], "", 0, 0
    for letter in text:
        if skipped:  # the body of a function, or an initialiser
            skipped += {"{": 1, "}": -1}.get(letter, 0)
            continue
        round_depth += {"(": 1, ")": -1}.get(letter, 0)
        if round_depth or letter not in "{};":
            statement += letter
            continue
        owner = next((scope for scope in reversed(scopes) if scope), "")
        body = re.sub(r"\b(?:public|private|protected)\s*:", "", statement)
        body = re.sub(r"^\s*template\s*<.*?>\s*(?=\w)", "", body)
        body = re.sub(r"\)\s*:\s*\w+[({].*", ")", body, flags=re.S)  # a constructor's initialisers
        opened = TYPE.search(without_template_arguments(body))
        function = None if "=" in body.split("(")[0] else FUNCTION.search(body)
        if letter == "{" and (opened or "namespace" in body):
            scopes.append(opened[1] if opened else "")
        elif letter == "}":
            if scopes:
                scopes.pop()
        else:
            if function and "using" not in body:
                is_free = not owner or bool(re.search(r"\bstatic\b", body))
                parameters = [parameter(text) for text in split(function[2])]
                functions[owner, function[1]].append((is_free, parameters))
            elif letter == ";" and owner and not re.search(r"\b(static|using|friend)\b", body):
                fields[owner] += [name for _, name in map(parameter, split(body)) if name]
            if letter == "{":
                skipped = 1
                if not function:
                    continue
        statement = ""


def described(text):
    """Yields (class in scripts, class, "Method" or the like, member in scripts, the expression of the
    function). A function template that describes several classes yields its members for each of
    them; there the class itself is empty, and so is the other one where nothing names it."""
    aliases = dict(re.findall(r"\busing (\w+) = ([\w:]+);", text))
    constants = dict(re.findall(r"constexpr auto (k\w+)\s*=\s*(.*?);", text, re.S))
    named = re.findall(r'\bDescribe\w*<([\w:]+)(?:, \w+)?>(?: \w+)?\(\s*"(\w+)"', text)
    script_names = {kind.split("::")[-1]: name for kind, name in named}
    for alias, target in aliases.items():
        if alias in script_names:
            script_names[target.split("::")[-1]] = script_names[alias]
    described_by = defaultdict(list)  # a function template's classes, as in DescribeBus<T>("T")
    for template, script_name in re.findall(r'\b(Describe\w+)<[\w:]+(?:, \w+)?>\(\s*"(\w+)"', text):
        described_by[template].append(script_name)
    name = kind = ""
    together = [""]
    lines = re.finditer(
        r"\b(?:Describe<\w+> )?(Describe\w+)\(const char\* name\)"
        r"|\bDescribe\w*<([\w:]+)(?:, \w+)?>(?: \w+)?\(|\bDescribe<([\w:]+)>& \w+\)"
        r"|\.(Constructor)<"
        r'|(\.(?:template )?|\bDescribe)(\w+)<([^;]*?)>\(\s*"(\w+)"', text, re.S)
    for line in lines:
        template, described_kind, parameter_kind, constructor, before, way, expression, member = (
            line.groups())
        if template:
            together = described_by[template] or [""]
        elif described_kind := described_kind or parameter_kind:
            kind = aliases.get(described_kind, described_kind).split("::")[-1]
            name = script_names.get(kind, "")
            kind = kind if name else ""
        elif constructor:
            yield name, kind, "Constructor", "new", ""
        else:
            expression = constants.get(expression.strip(), expression)
            for alias, target in aliases.items():
                expression = re.sub(rf"\b{alias}::", f"{target}::", expression)
            if before == "Describe":
                yield "", "", way, member, expression
            elif name:
                yield name, kind, way, member, expression
            else:
                for each in together:
                    yield each, "", way, member, expression


def bases_of(text, bases):
    derived = r"\b(?:class|struct)\s+(\w+)(?: final)?\s*:\s*([^{;]*)\{"
    for name, parents in re.findall(derived, text):
        bases[name] += re.findall(r"(?:public\s+)?(?:\w+::)*(\w+)(?:<[^,]*>)?", parents)


def find(functions, bases, owner, function):
    for candidate in [owner, *bases.get(owner, [])]:
        if found := functions.get((candidate, function)):
            return found
    return []


def main():
    source, output = Path(sys.argv[1]), Path(sys.argv[2])
    functions, fields, bases = defaultdict(list), defaultdict(list), defaultdict(list)
    for header in sorted(source.rglob("*.h")):
        text = without_comments(header.read_text())
        read_declarations(text, functions, fields)
        bases_of(text, bases)
    rows = {}
    for bindings in sorted(source.rglob("*Bindings.cpp")):
        text = without_comments(bindings.read_text())
        own = defaultdict(list)
        read_declarations(text, own, defaultdict(list))
        for name, kind, way, member, expression in described(text):
            lists = []
            if way == "Constructor":
                lists = [parameters for _, parameters in functions.get((kind, kind), [])]
                lists.append([("", field) for field in fields[kind]])
            elif path := re.findall(r"&\s*([\w:]+)", without_template_arguments(expression)):
                *owner, function = path[-1].split("::")
                owner = owner[-1] if owner else ""
                found = own.get((owner, function)) or find(functions, bases, owner, function)
                found = found or find(functions, bases, "", function)
                if cast := CAST.search(expression):
                    wanted = [plain(kind) for kind in split(cast[1])]
                    found = [f for f in found if [kind for kind, _ in f[1]] == wanted] or found
                # An extension's first parameter is the receiver.
                lists = [parameters[1:] if is_free and way == "Method" else parameters
                         for is_free, parameters in found]
                if not kind:
                    lists += [parameters[1:] for is_free, parameters in found if is_free]
            for parameters in lists:
                names = [name for _, name in parameters]
                if names and all(names):
                    rows.setdefault((name, member, len(names)), []).append(",".join(names))
    lines = [f'{{"{name}.{member}/{count}", "{names}"}},\n'
             for (name, member, count), overloads in sorted(rows.items())
             for names in dict.fromkeys(overloads)]
    output.write_text("".join(lines))


main()
