/*
 * Gives the chat service its payloads: objects go out through the shared Serialize of
 * ISerializationStrategy, and frames come in through Deserialize, which asks FromHandlerCode for
 * the type to read. A code can have a type, have nothing to read, or be refused, and the three
 * ways come out as an object, an empty object and an exception.
 */
#include "net/chat/ChatSerializationStrategy.h"

#include "core/logger/NLog.h"
#include "net/catalogue/ChatLoginResponse.h"
#include "net/catalogue/NewMessageBroadcast.h"
#include "net/chat/HandlerCodeChat.h"
#include "platform/base/Format.h"

namespace Kavrin::Chat {

using namespace Communication;

static const NLogger Logger("ChatSerializationStrategy");

const ProtoType* ChatSerializationStrategy::FromHandlerCode(int handlerCode) const {
    switch (handlerCode) {
    case HandlerCodeChat::CHAT_LOGIN:
        return &ProtoTypeOf<ChatLoginResponse>();
    case HandlerCodeChat::NEW_MESSAGE_BROADCAST:
        return &ProtoTypeOf<NewMessageBroadcast>();
    case HandlerCodeChat::SEND_MESSAGE:
        // Not an error: Deserialize takes nullptr as nothing to read and returns an empty object
        // without looking at the payload.
        return nullptr;
    default:
        throw ArgumentException("Couldn't find Type for chat service handler code " + std::to_string(handlerCode));
    }
}

std::optional<std::string> ChatSerializationStrategy::Serialize(const ProtoObject& proto) const {
    return ISerializationStrategy::Serialize(
        serializer, proto, Logger, "The chat message you're trying to send is not of a valid protobuf type {0}");
}

void ChatSerializationStrategy::Serialize(const ProtoObject&, std::ostream&) const {
    throw NotImplementedException("The method or operation is not implemented.");
}

ProtoObject ChatSerializationStrategy::Deserialize(std::string_view payload, const Message& message) const {
    try {
        // Inside the try, so that an unknown code also leaves as a ProtoException, with the
        // ArgumentException inside it.
        const ProtoType* const type = FromHandlerCode(message.HandlerCode);
        return type ? serializer.Deserialize(*type, payload) : nullptr;
    } catch (const std::exception&) {
        throw ProtoException(Format("The chat message could not be deserialized into a valid protobuf type, bailing. "
                                    "(MT = {0}, HC = {1})",
                                    int(message.MessageType), message.HandlerCode),
                             std::current_exception());
    }
}

} // namespace Kavrin::Chat
