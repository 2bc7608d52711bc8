#pragma once

#include <any>
#include <cstdint>
#include <optional>
#include <string>

namespace Kavrin::Communication {

enum class MessageType : std::uint8_t { Request, Response, Broadcast, Handshake, SessionKill, Ack, PING };

// Nothing is encrypted; others may say so of their messages.
enum class EncryptionType : std::int32_t { NoEncryption };

// One frame. Built by one thread, then handed on and never changed.
struct Message {
    std::uint8_t MessageType = 0; // as it travels: the type in the low half, the encryption in the high one
    std::int32_t TransactionId = 0;
    std::int32_t HandlerCode = 0; // 16 bits of it travel
    std::optional<std::string> Payload; // received ones have one, maybe empty
    std::int32_t LastSentIndex = 0;
    bool TimeoutEnabled = true; // the connection ends when nothing comes after it for too long
    std::any Context;           // for its sender

    // Without the payload, which may hold secrets.
    std::string ToString() const;
};

// For logs. Empty for none.
std::string ToString(const std::any& object);

} // namespace Kavrin::Communication
