/*
 * Turns whole messages into bytes and back through the function pointers of their ProtoType, found
 * by key in the model's table. The methods that work on a complete payload look the key up and
 * throw for a type of another schema, then pass on to the overloads that take a key. DeepClone is
 * simply a write followed by a read.
 */
#include "net/catalogue/TypeModel.h"

#include "net/catalogue/ProtoReader.h"
#include "platform/base/Ref.h"

namespace Kavrin::Communication {

std::string TypeModel::Serialize(const ProtoObject& value) const {
    const std::int32_t key = KeyOf(value.Type());
    if (key < 0)
        throw ProtoException(std::string("Unexpected type ") + value.Type().name + ".");
    ProtoWriter writer;
    Serialize(key, value, writer);
    return std::string(writer.Written());
}

ProtoObject TypeModel::Deserialize(const ProtoType& type, std::string_view payload) const {
    const std::int32_t key = KeyOf(type);
    if (key < 0)
        throw ProtoException(std::string("Unexpected type ") + type.name + ".");
    ProtoReader reader(payload);
    // The header is taken here so that the wire type is known when the enumeration's number is
    // read.
    if (type.isEnumeration)
        reader.ReadFieldHeader();
    return Deserialize(key, nullptr, reader);
}

ProtoObject TypeModel::DeepClone(const ProtoObject& value) const {
    return value ? Deserialize(value.Type(), Serialize(value)) : nullptr;
}

std::int32_t TypeModel::KeyOf(const ProtoType& type) const {
    // A negative key becomes a huge index and fails the range test. Comparing addresses rejects a
    // type of another schema with the same key.
    const auto key = std::size_t(type.key);
    return key < knownTypes.size() && knownTypes[key] == &type ? type.key : -1;
}

void TypeModel::Serialize(std::int32_t key, const ProtoObject& value, ProtoWriter& writer) const {
    if (std::size_t(key) >= knownTypes.size())
        return;
    // The write function gets an untyped pointer, so the type must be checked before.
    CheckValue(*knownTypes[key], value);
    knownTypes[key]->write(value.Data(), writer);
}

ProtoObject TypeModel::Deserialize(std::int32_t key, const ProtoObject& value, ProtoReader& reader) const {
    if (std::size_t(key) >= knownTypes.size())
        return nullptr;
    const ProtoType& type = *knownTypes[key];
    if (value)
        CheckValue(type, value);
    // An enumeration value that is given takes no part in the result.
    const ProtoObject result = value && !type.isEnumeration ? value : ProtoObject::Create(type);
    type.read(result.Data(), reader);
    return result;
}

// Every enumeration is a 32-bit number, and each may stand for another.
void TypeModel::CheckValue(const ProtoType& type, const ProtoObject& value) {
    if (&value.Type() != &type && !(type.isEnumeration && value.Type().isEnumeration))
        value.ThrowInvalidCast(type);
}

} // namespace Kavrin::Communication
