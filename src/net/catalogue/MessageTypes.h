#pragma once

#include "net/catalogue/ProtoReader.h"
#include "net/catalogue/ProtoWriter.h"

namespace Kavrin::Communication {

// For the generated sources.

template <class Model, class T>
constexpr ProtoType MessageType(const char* name, std::int32_t key) {
    return {.name = name,
            .key = key,
            .isEnumeration = false,
            .create = []() -> void* { return new T(); },
            .destroy = [](void* value) { delete static_cast<T*>(value); },
            .write = [](const void* value, ProtoWriter& writer) { Model::Write(*static_cast<const T*>(value), writer); },
            .read = [](void* value, ProtoReader& reader) { Model::Read(*static_cast<T*>(value), reader); }};
}

// A value that is a payload by itself travels as field 1, whatever it is.
template <class E>
constexpr ProtoType EnumerationType(const char* name, std::int32_t key) {
    return {.name = name,
            .key = key,
            .isEnumeration = true,
            .create = []() -> void* { return new E(); },
            .destroy = [](void* value) { delete static_cast<E*>(value); },
            .write = [](const void* value, ProtoWriter& to) { to.WriteField(1, *static_cast<const E*>(value)); },
            .read = [](void* value, ProtoReader& from) { from.Read(*static_cast<E*>(value)); }};
}

} // namespace Kavrin::Communication
