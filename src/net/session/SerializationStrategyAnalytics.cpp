/*
 * Writes and reads the messages of the analytics session with an AnalyticsSerializer. Outgoing
 * objects go through the shared Serialize, and incoming payloads are read as BatchEventResponse
 * whatever their handler code.
 */
#include "net/session/SerializationStrategyAnalytics.h"

#include "core/logger/NLog.h"
#include "net/catalogue/BatchEventResponse.h"
#include "platform/base/Format.h"

namespace Kavrin::Communication {

static const NLogger logger("SerializationStrategyAnalytics");

const ProtoType* SerializationStrategyAnalytics::FromHandlerCode(int) const {
    return &ProtoTypeOf<Analytics::BatchEventResponse>();
}

std::optional<std::string> SerializationStrategyAnalytics::Serialize(const ProtoObject& proto) const {
    return ISerializationStrategy::Serialize(
        serializer, proto, logger, "The message you're trying to send is not of a valid protobuf type {0}");
}

void SerializationStrategyAnalytics::Serialize(const ProtoObject& proto, std::ostream& outputStream) const {
    // Taking the finished string first keeps the stream untouched when the object can't be
    // written.
    if (const std::optional<std::string> payload = Serialize(proto))
        outputStream << *payload;
}

ProtoObject SerializationStrategyAnalytics::Deserialize(std::string_view payload, const Message& message) const {
    try {
        // The pointer can be followed without a test, as FromHandlerCode here gives the same type
        // for each code; the code matters just for the error text.
        return serializer.Deserialize(*FromHandlerCode(message.HandlerCode), payload);
    } catch (const std::exception&) {
        throw ProtoException(
            Format("The message could not be deserialized into a valid protobuf type, bailing. (MT = {0}, HC = {1})",
                   int(message.MessageType), message.HandlerCode),
            std::current_exception());
    }
}

} // namespace Kavrin::Communication
