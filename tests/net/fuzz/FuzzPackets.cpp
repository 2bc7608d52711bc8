#include "Targets.h"

#include "platform/base/Exception.h"
#include "platform/net/SocketIoFrame.h"

#include <cstdio>
#include <cstdlib>

void FuzzPackets(std::string_view input) {
    try {
        const SocketIoFrame frame = SocketIoFrame::Read(input);
        // What the game gets stood there as it is.
        if (!input.ends_with(frame.payload) || (frame.number && *frame.number < 0)) {
            std::fprintf(stderr, "Changes on the way\n");
            std::abort();
        }
    } catch (const FormatException&) {
        // As it should be.
    }
}
