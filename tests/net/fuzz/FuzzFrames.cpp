/*
 * Parses the same bytes twice, in one piece and in small ones, and aborts if the two results
 * differ. The frames are packed again as they come out, so they can be compared with the input
 * itself.
 */
#include "MemoryWatch.h"
#include "Targets.h"

#include "net/transport/ProtocolParser.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

using namespace Kavrin::Communication;

namespace {

[[noreturn]] void Fail(const char* what) {
    std::fprintf(stderr, "%s\n", what);
    std::abort();
}

struct Result {
    std::string frames; // written again
    bool hasFailed = false;

    friend bool operator==(const Result&, const Result&) = default;
};

Result Parse(std::string_view input, std::size_t pieceLength) {
    ProtocolParser parser;
    Result result;
    try {
        for (; !input.empty(); input.remove_prefix(std::min(pieceLength, input.size()))) {
            parser.AppendBytes(input.substr(0, pieceLength));
            while (const Ptr<Message> message = parser.Unpack())
                result.frames += ProtocolParser::Pack(message->MessageType, message->TransactionId,
                                                      message->HandlerCode, message->Payload);
        }
    } catch (const FramingException&) {
        // Frames that came out before the failure stay in the result and are compared too.
        result.hasFailed = true;
    }
    return result;
}

} // namespace

void FuzzFrames(std::string_view input) {
    if (input.empty())
        return;
    // The length is 1 to 32: 0x20 gives 1 and 0xFF gives 32.
    const std::size_t pieceLength = std::uint8_t(input[0]) % 32 + 1;
    input.remove_prefix(1);
    MemoryWatch::Start();
    const Result whole = Parse(input, input.size() + 1);
    if (MemoryWatch::HasTakenTooMuchFor(input))
        Fail("Too much memory");
    // Only the start has to match, as the input may end inside a frame or go on after one that was
    // refused.
    if (!input.starts_with(whole.frames))
        Fail("Changes on the way");
    if (Parse(input, pieceLength) != whole)
        Fail("Depends on how it arrives");
}
