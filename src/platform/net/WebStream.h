#pragma once

#include "platform/net/WebTransfer.h"

#include <span>

// A download that is read bit by bit, however large it is. For worker threads: its calls wait. One thread reads; any may
// stop it.
class WebStream {
public:
    // Asks for nothing before Start.
    explicit WebStream(const std::string& url);
    ~WebStream();
    WebStream(const WebStream&) = delete;

    // Comes back with the beginning of the answer, or when it was stopped. Throws IOException when there is none, or when
    // it tells of an error.
    void Start() { Wait(); }
    // -1 when the server doesn't tell.
    std::int64_t Length() const { return transfer.announced; }
    // How many bytes came; 0 at the end, or when it was stopped. Throws IOException when the connection breaks.
    std::size_t Read(std::span<std::uint8_t> target);
    void Stop();

private:
    // Until something came, or the end.
    void Wait();

    WebTransfer transfer;
    void* multi;
    std::size_t position = 0; // in the bytes that came last
};
