#include "net/transport/ProtocolParser.h"

namespace Kavrin::Communication {

namespace {

void EncodeHeaderField(std::int32_t headerField, int length, std::string& destination) {
    for (int shift = (length - 1) * 8; shift >= 0; shift -= 8)
        destination.push_back(char(std::uint32_t(headerField) >> shift));
}

// Takes the field off the input. All but single bytes are signed.
std::int32_t DecodeHeaderField(std::string_view& input, int length) {
    std::uint32_t value = 0;
    for (int i = 0; i < length; ++i)
        value = value << 8 | std::uint8_t(input[std::size_t(i)]);
    input.remove_prefix(std::size_t(length));
    return length == 2 ? std::int16_t(value) : std::int32_t(value);
}

} // namespace

std::string ProtocolParser::Pack(std::uint8_t messageType, std::int32_t transactionId, std::int32_t handlerCode,
                                 const std::optional<std::string>& payload) {
    const std::size_t payloadLength = payload ? payload->size() : 0;
    std::string frame;
    frame.reserve(FullHeaderLength + payloadLength);
    EncodeHeaderField(std::int32_t(DecodedHeaderLength + payloadLength), MessageLengthLength, frame);
    EncodeHeaderField(messageType, MessageTypeLength, frame);
    EncodeHeaderField(transactionId, TransactionIdLength, frame);
    EncodeHeaderField(handlerCode, HandlerCodeLength, frame);
    if (payload)
        frame += *payload;
    return frame;
}

void ProtocolParser::AppendBytes(std::string_view bytes) {
    incoming.erase(0, std::exchange(consumed, 0));
    incoming += bytes;
}

Ptr<Message> ProtocolParser::Unpack() {
    std::string_view input = std::string_view(incoming).substr(consumed);
    if (input.size() < FullHeaderLength)
        return nullptr;
    const std::int32_t length = DecodeHeaderField(input, MessageLengthLength);
    if (length < DecodedHeaderLength || length > MaximumMessageLength)
        throw FramingException("A frame can't have " + std::to_string(length) + " bytes.");
    if (input.size() < std::size_t(length))
        return nullptr;

    const auto message = MakePtr<Message>();
    message->MessageType = std::uint8_t(DecodeHeaderField(input, MessageTypeLength));
    message->TransactionId = DecodeHeaderField(input, TransactionIdLength);
    message->HandlerCode = DecodeHeaderField(input, HandlerCodeLength);
    message->Payload = input.substr(0, std::size_t(length - DecodedHeaderLength));
    consumed += std::size_t(MessageLengthLength + length);
    return message;
}

void ProtocolParser::Flush() {
    incoming.clear();
    consumed = 0;
}

} // namespace Kavrin::Communication
