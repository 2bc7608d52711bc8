/*
 * Declares the chat session's way to write, read and copy objects, with one ChatSerializer behind
 * all three; the string form of Serialize is the one to use here.
 */
#pragma once

#include "net/catalogue/TypeModel.h"
#include "net/session/ISerializationStrategy.h"

namespace Kavrin::Chat {

class ChatSerializationStrategy final : public Communication::ISerializationStrategy {
public:
    using ProtoObject = Communication::ProtoObject;

    const Communication::ProtoType* FromHandlerCode(int handlerCode) const override;
    std::optional<std::string> Serialize(const ProtoObject& proto) const override;
    // Isn't supported.
    void Serialize(const ProtoObject& proto, std::ostream& outputStream) const override;
    ProtoObject Deserialize(std::string_view payload, const Communication::Message& message) const override;
    ProtoObject DeepClone(const ProtoObject& object) const override { return serializer.DeepClone(object); }

private:
    // Const and set up with the object, so the const methods share it without a lock.
    const Communication::ChatSerializer serializer;
};

} // namespace Kavrin::Chat
