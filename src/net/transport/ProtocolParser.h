#pragma once

#include "net/transport/Message.h"
#include "platform/base/Exception.h"
#include "platform/base/Ptr.h"

#include <cstddef>
#include <string_view>

namespace Kavrin::Communication {

// What came is no frame. Nothing after it can be told apart any more.
DEFINE_EXCEPTION(FramingException, Exception);

// Frames are a header, big-endian, and a payload: the length of what follows (4 bytes), the type (1), the transaction's
// id (4), the handler's code (2).
class ProtocolParser {
public:
    static constexpr int MessageLengthLength = 4;
    static constexpr int MessageTypeLength = 1;
    static constexpr int TransactionIdLength = 4;
    static constexpr int HandlerCodeLength = 2;
    static constexpr int DecodedHeaderLength = MessageTypeLength + TransactionIdLength + HandlerCodeLength;
    static constexpr int FullHeaderLength = MessageLengthLength + DecodedHeaderLength;
    // Far above everything that servers send; a damaged length must not fill the memory.
    static constexpr int MaximumMessageLength = 16 * 1024 * 1024;

    static std::string Pack(std::uint8_t messageType, std::int32_t transactionId, std::int32_t handlerCode,
                            const std::optional<std::string>& payload);

    // What a connection brings goes in here,
    void AppendBytes(std::string_view bytes);
    // and comes out as frames. None when there is no whole one; throws FramingException.
    Ptr<Message> Unpack();
    void Flush();

    static constexpr std::uint8_t PackMessageType(EncryptionType encryptionType, MessageType basicType) {
        return std::uint8_t((std::uint8_t(basicType) & 0x0F) | (std::uint32_t(encryptionType) << 4));
    }
    static constexpr EncryptionType UnpackEncryptionType(std::uint8_t messageTypeField) {
        return EncryptionType(messageTypeField >> 4);
    }
    static constexpr MessageType UnpackMessageType(std::uint8_t messageTypeField) {
        return MessageType(messageTypeField & 0x0F);
    }

private:
    std::string incoming;
    std::size_t consumed = 0; // of the incoming bytes; they go when others come
};

} // namespace Kavrin::Communication
