#pragma once

#include "net/catalogue/ProtoReader.h"
#include "net/catalogue/ProtoWriter.h"

namespace Kavrin::Communication {

template <class Model, class T>
constexpr ProtoType MessageType(const char* name, std::int32_t key) {
    return {.name = name,
            .key = key,
            .isEnumeration = false,
            .create = []() -> void* { return new T(); },
            .destroy = [](void* message) { delete static_cast<T*>(message); },
            .write = [](const void* message, ProtoWriter& writer) { Model::Write(*static_cast<const T*>(message), writer); },
            .read = [](void* message, ProtoReader& reader) { Model::Read(*static_cast<T*>(message), reader); }};
}

// A value that is a payload by itself travels as field 1, whatever it is.
template <class E>
constexpr ProtoType EnumerationType(const char* name, std::int32_t key) {
    return {.name = name,
            .key = key,
            .isEnumeration = true,
            .create = []() -> void* { return new E(); },
            .destroy = [](void* value) { delete static_cast<E*>(value); },
            .write = [](const void* value, ProtoWriter& writer) { writer.WriteField(1, *static_cast<const E*>(value)); },
            .read = [](void* value, ProtoReader& reader) { reader.Read(*static_cast<E*>(value)); }};
}

} // namespace Kavrin::Communication
