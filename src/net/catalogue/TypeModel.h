#pragma once

#include "net/catalogue/ProtoObject.h"
#include "platform/base/Exception.h"

#include <span>
#include <string>
#include <string_view>

namespace Kavrin::Communication {

// Payloads that can't be read, messages that can't be written.
DEFINE_EXCEPTION(ProtoException, Exception);

// Writes and reads the messages of one schema. Its types have keys in the order of their names; keys never travel.
class TypeModel {
public:
    // The payload of a frame. Throws when the value is of another schema, or holds a number that is no member of its
    // enumeration.
    std::string Serialize(const ProtoObject& value) const;
    // Always a new message. Throws when the payload is damaged.
    ProtoObject Deserialize(const ProtoType& type, std::string_view payload) const;
    ProtoObject DeepClone(const ProtoObject& value) const;

    // In the order of their keys.
    std::span<const ProtoType* const> KnownTypes() const { return knownTypes; }
    // -1 for the types of other schemas.
    std::int32_t KeyOf(const ProtoType& type) const;
    // For keys that the model hasn't, these do nothing.
    void Serialize(std::int32_t key, const ProtoObject& value, ProtoWriter& writer) const;
    // Reads into the given message, or into a new one when there is none.
    ProtoObject Deserialize(std::int32_t key, const ProtoObject& value, ProtoReader& reader) const;

protected:
    explicit TypeModel(std::span<const ProtoType* const> knownTypes) : knownTypes(knownTypes) {}

private:
    static void CheckValue(const ProtoType& type, const ProtoObject& value);

    std::span<const ProtoType* const> knownTypes;
};

// The schemas communication.proto, chat.proto and analytics.proto. Write and Read exist for each of their messages.
// Read merges into what the message holds already.

class Serializer : public TypeModel {
public:
    Serializer();
    template <class T>
    static void Write(const T& message, ProtoWriter& writer);
    template <class T>
    static void Read(T& message, ProtoReader& reader);
};

class ChatSerializer : public TypeModel {
public:
    ChatSerializer();
    template <class T>
    static void Write(const T& message, ProtoWriter& writer);
    template <class T>
    static void Read(T& message, ProtoReader& reader);
};

class AnalyticsSerializer : public TypeModel {
public:
    AnalyticsSerializer();
    template <class T>
    static void Write(const T& message, ProtoWriter& writer);
    template <class T>
    static void Read(T& message, ProtoReader& reader);
};

} // namespace Kavrin::Communication
