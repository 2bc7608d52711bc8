#!/usr/bin/env python3
"""Writes the C++ records of the protocol's messages, with their writers and readers, from the .proto files.

generate_messages.py SCHEMA_FOLDER OUTPUT_FOLDER

The output gets a header for each outermost type, net/catalogue/Wallet.h, and a dozen sources. Files that would stay the
same are not touched.
"""
import pathlib
import re
import sys

# Schema, class of its type model, and whether a field travels when it was set, instead of when it differs from its default.
SCHEMAS = [("communication", "Serializer", False), ("chat", "ChatSerializer", True), ("analytics", "AnalyticsSerializer", True)]
TYPES_IN_SOURCE = 32
NUMBERS = {"int32": "std::int32_t", "int64": "std::int64_t", "uint64": "std::uint64_t",
           "bool": "bool", "float": "float", "double": "double"}


class Type:
    def __init__(self, name, outer, is_enum):
        self.name, self.outer, self.is_enum = name, outer, is_enum
        self.nested, self.fields, self.members = [], [], []
        self.path = f"{outer.path}.{name}" if outer else name
        self.cpp = self.path.replace(".", "::")

    def outermost(self):
        return self.outer.outermost() if self.outer else self


class Field:
    def __init__(self, label, type, name, number, default):
        self.label, self.type, self.name, self.number, self.default = label, type, name, int(number), default


class Schema:
    """The part of the proto2 language that the three files use."""

    def __init__(self, path):
        text = re.sub(r"//[^\n]*", "", path.read_text(encoding="utf-8"))
        self.tokens = re.findall(r'"[^"]*"|[-\w.]+|[^\s\w]', text)
        self.types = {}
        self.package = None
        while self.tokens:
            word = self.take()
            if word in ("message", "enum"):
                self.read_type(word, None)
            elif word == "package":
                self.package = self.take()
            while word != ";" and word not in ("message", "enum"):
                word = self.take()
        for type in self.types.values():
            for field in type.fields:
                field.type = self.resolve(field.type, type)

    def take(self, expected=None):
        token = self.tokens.pop(0)
        if expected and token != expected:
            sys.exit(f"Expected {expected} instead of {token} before {' '.join(self.tokens[:5])}")
        return token

    def read_type(self, kind, outer):
        type = Type(self.take(), outer, kind == "enum")
        self.types[type.path] = type
        if outer:
            outer.nested.append(type)
        self.take("{")
        while (word := self.take()) != "}":
            if word in ("message", "enum"):
                self.read_type(word, type)
            elif type.is_enum:
                self.take("=")
                type.members.append((word, int(self.take())))
                self.take(";")
            else:
                field_type, name, _, number, default = self.take(), self.take(), self.take("="), self.take(), None
                if self.take() == "[":
                    self.take("default")
                    self.take("=")
                    default = self.take()
                    self.take("]")
                    self.take(";")
                type.fields.append(Field(word, field_type, name, number, default))
        type.fields.sort(key=lambda field: field.number)

    def resolve(self, name, scope):
        while scope:
            if found := self.types.get(f"{scope.path}.{name}"):
                return found
            scope = scope.outer
        return self.types.get(name, name)


def value_type(field):
    return field.type.cpp if isinstance(field.type, Type) else NUMBERS.get(field.type, "std::string")


def is_message(field):
    return isinstance(field.type, Type) and not field.type.is_enum


def default_value(field):
    """As C++ spells it; None for zero."""
    if isinstance(field.type, Type):
        return f"{field.type.cpp}::{field.default or field.type.members[0][0]}"
    return field.default


def declaration(field, keeps_flags):
    type, default = value_type(field), None
    if field.label == "repeated":
        type = f"std::vector<{type}>"
    elif is_message(field):
        type = f"Nested<{type}>"
    elif field.type == "bytes" or field.label == "required":
        type = "std::optional<std::string>"
    elif keeps_flags:
        default = default_value(field)
        type = f"OptionalField<{type}{', ' + default if default else ''}>"
        default = None
    elif type != "std::string":
        default = default_value(field) or ("false" if type == "bool" else "0")
    return f"{type} {field.name}{f' = {default}' if default else ''};"


def record(type, keeps_flags, pad=""):
    if type.is_enum:
        return ([f"{pad}enum class {type.name} : std::int32_t {{"] +
                [f"{pad}    {name} = {number}," for name, number in type.members] + [f"{pad}}};"])
    lines = [f"{pad}struct {type.name} {{"]
    for nested in in_order_of_use(type.nested):
        lines += record(nested, keeps_flags, pad + "    ") + [""]
    lines += [f"{pad}    {declaration(field, keeps_flags)}" for field in type.fields]
    return lines + [f"{pad}    Nested<std::string> unknownFields;", f"{pad}}};"]


def in_order_of_use(types):
    """C++ wants types declared before the fields that have them."""
    ordered = []

    def add(type):
        for field in type.fields:
            if field.type in types:
                add(field.type)
        if type not in ordered:
            ordered.append(type)

    for type in types:
        add(type)
    return ordered


def with_nested(type):
    return [type] + [inner for nested in type.nested for inner in with_nested(nested)]


def name_in_communication(type, schema):
    return type.cpp if schema.package == "Kavrin.Communication" else f"{schema.package.split('.')[-1]}::{type.cpp}"


def header(type, schema, model, keeps_flags):
    family = with_nested(type)
    needed = {field.type.outermost().name for each in family for field in each.fields if isinstance(field.type, Type)} - {type.name}
    lines = ["#pragma once", ""]
    lines += [f'#include "net/catalogue/{name}.h"' for name in sorted(needed | {"Message"})]
    lines += ["", f"namespace {schema.package.replace('.', '::')} {{", ""] + record(type, keeps_flags) + [""]
    for each in family:
        if each.is_enum:
            members = ", ".join(f"{each.cpp}::{name}" for name, _ in each.members)
            lines += [f"constexpr std::array<{each.cpp}, {len(each.members)}> MembersOf({each.cpp}) {{",
                      f"    return {{{members}}};", "}", ""]
    if schema.package != "Kavrin.Communication":
        lines += ["}", "", "namespace Kavrin::Communication {", ""]
    for each in family:
        name = name_in_communication(each, schema)
        lines.append(f"template <> const ProtoType& ProtoTypeOf<{name}>();")
        if not each.is_enum:
            lines += [f"template <> void {model}::Write(const {name}& message, ProtoWriter& writer);",
                      f"template <> void {model}::Read({name}& message, ProtoReader& reader);"]
    return lines + ["", "}"]


def write_line(field, model, keeps_flags):
    if is_message(field):
        method = "WriteMessages" if field.label == "repeated" else "WriteMessage"
        return f"writer.{method}<{model}>({field.number}, message.{field.name});"
    default = None
    if field.label != "repeated" and not keeps_flags:
        default = default_value(field)
    return f"writer.Write({field.number}, message.{field.name}{f', {default}' if default else ''});"


def read_line(field, model):
    if is_message(field) and field.label == "repeated":
        return f"reader.ReadMessages<{model}>({field.number}, message.{field.name});"
    if is_message(field):
        return f"reader.ReadMessage<{model}>(message.{field.name});"
    if field.label == "repeated":
        return f"reader.Read({field.number}, message.{field.name});"
    return f"reader.{'ReadBytes' if field.type == 'bytes' else 'Read'}(message.{field.name});"


def constant(type):
    return type.path.replace(".", "_")


def definitions(type, key, schema, model, keeps_flags):
    name = name_in_communication(type, schema)
    kind = f"EnumerationType<{name}>" if type.is_enum else f"MessageType<{model}, {name}>"
    lines = [f"// {type.path}", "",
             f"extern constinit const ProtoType {model}_{constant(type)} = {kind}(\"{schema.package}.{type.path}\", {key});",
             f"template <> const ProtoType& ProtoTypeOf<{name}>() {{ return {model}_{constant(type)}; }}", ""]
    if type.is_enum:
        return lines
    lines += [f"template <> void {model}::Write(const {name}& message, ProtoWriter& writer) {{"]
    lines += [f"    {write_line(field, model, keeps_flags)}" for field in type.fields]
    lines += ["    writer.WriteUnknown(message.unknownFields);", "}", ""]
    lines += [f"template <> void {model}::Read({name}& message, ProtoReader& reader) {{",
              "    while (const std::uint32_t number = reader.ReadFieldHeader())", "        switch (number) {"]
    for field in type.fields:
        lines += [f"        case {field.number}:", f"            {read_line(field, model)}", "            break;"]
    return lines + ["        default:", "            reader.ReadUnknown(number, message.unknownFields);", "        }", "}", ""]


def source(types, schema, model, keeps_flags):
    headers = sorted({type.outermost().name for _, type in types})
    lines = [f'#include "net/catalogue/{name}.h"' for name in headers + ["MessageTypes"]] + ["", "namespace Kavrin::Communication {", ""]
    for key, type in types:
        lines += definitions(type, key, schema, model, keeps_flags)
    return lines + ["}"]


def key_table(types, model):
    lines = ['#include "net/catalogue/TypeModel.h"', "", "namespace Kavrin::Communication {", ""]
    lines += [f"extern const ProtoType {model}_{constant(type)};" for _, type in types]
    lines += ["", f"static constexpr const ProtoType* {model}Types[] = {{"] + [f"    &{model}_{constant(type)}," for _, type in types]
    return lines + ["};", "", f"{model}::{model}() : TypeModel({model}Types) {{}}", "", "}"]


def main(schema_folder, output_folder):
    folder = pathlib.Path(output_folder, "net/catalogue")
    folder.mkdir(parents=True, exist_ok=True)
    files = {}
    for schema_name, model, keeps_flags in SCHEMAS:
        schema = Schema(pathlib.Path(schema_folder, schema_name + ".proto"))
        # Keys follow the names, whatever their case; a point comes before digits and letters.
        types = list(enumerate(sorted(schema.types.values(), key=lambda type: type.path.lower())))
        for _, type in types:
            if not type.outer:
                files[f"{type.name}.h"] = header(type, schema, model, keeps_flags)
        files[f"{model}Types.cpp"] = key_table(types, model)
        for start in range(0, len(types), TYPES_IN_SOURCE):
            files[f"{model}{start // TYPES_IN_SOURCE + 1}.cpp"] = source(types[start:start + TYPES_IN_SOURCE], schema, model, keeps_flags)

    for name, lines in files.items():
        text = "\n".join(lines) + "\n"
        path = folder / name
        if not path.exists() or path.read_text(encoding="utf-8") != text:
            path.write_text(text, encoding="utf-8")
    for path in folder.iterdir():
        if path.name not in files:
            path.unlink()


main(*sys.argv[1:])
