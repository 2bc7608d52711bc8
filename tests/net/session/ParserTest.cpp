/*
 * Checks the frame format byte by byte in both directions, with frames that arrive in pieces, and
 * the refusal of lengths that no frame can have.
 */
#include "../catalogue/Hex.h"
#include "net/transport/ProtocolParser.h"

#include <gtest/gtest.h>

using namespace Kavrin::Communication;

namespace {

TEST(ProtocolParser, PacksAndUnpacks) {
    // The length counts what follows it: 1 byte type, 4 id and 2 code make 7, and "hello" makes it
    // 12, or 0C. Negative numbers are in two's complement, so -1001 becomes FC 17.
    const struct {
        std::uint8_t type;
        int id;
        int code;
        std::optional<std::string> payload;
        const char* frame;
    } cases[] = {
        {0, 1, 12000, std::nullopt, "00 00 00 07 00 00 00 00 01 2E E0"},
        {0x13, -2, -1001, "hello", "00 00 00 0C 13 FF FF FF FE FC 17 68 65 6C 6C 6F"},
    };
    ProtocolParser parser;
    for (const auto& [type, id, code, payload, frame] : cases) {
        EXPECT_EQ(ToHex(ProtocolParser::Pack(type, id, code, payload)), frame);
        const std::string bytes = FromHex(frame);
        // Ten bytes are one short of the smallest frame, which has 4 + 7.
        parser.AppendBytes(bytes.substr(0, 10));
        EXPECT_FALSE(parser.Unpack());
        // The extra bytes stand for the start of a next frame. They must neither get into this
        // payload nor yield a message.
        parser.AppendBytes(bytes.substr(10) + "abc");
        const Ptr<Message> message = parser.Unpack();
        ASSERT_TRUE(message);
        EXPECT_EQ(message->MessageType, type);
        EXPECT_EQ(message->TransactionId, id);
        EXPECT_EQ(message->HandlerCode, code);
        EXPECT_EQ(message->Payload, payload.value_or(""));
        EXPECT_FALSE(parser.Unpack());
        // Throws away the "abc", since the next case uses the same parser and has to start at the
        // beginning of a frame.
        parser.Flush();
    }
}

TEST(ProtocolParser, RefusesImpossibleLengths) {
    // One less than the 7 bytes of the header, then -1 if read as signed, then the largest signed
    // number, which overflows when something is added.
    for (const char* length : {"00 00 00 06", "FF FF FF FF", "7F FF FF FF"}) {
        ProtocolParser parser;
        parser.AppendBytes(FromHex(length) + std::string(7, '\0'));
        EXPECT_THROW(parser.Unpack(), FramingException) << length;
    }
}

} // namespace
