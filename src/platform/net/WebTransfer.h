#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

using WebHeaders = std::vector<std::pair<std::string, std::string>>;

// One request and its answer while they travel, for the sources of this folder. Only http and https are spoken, and the
// other side has to prove who it is.
class WebTransfer {
public:
    struct Order {
        std::string url;
        WebHeaders headers;
        bool isPost = false;
        std::string body;
        std::size_t mostBytes = 256 << 20; // of the answer; a longer one ends with an error
    };

    // Throws ArgumentException for headers that would break out of their line.
    explicit WebTransfer(Order order);
    ~WebTransfer();
    WebTransfer(const WebTransfer&) = delete;

    // The library's request.
    void* Handle() const { return handle; }
    // With the library's result code. From then on the answer can be read.
    void Finish(int resultCode);

    // Usable from every thread.
    std::atomic<bool> isFinished = false;
    std::atomic<bool> isCanceled = false;
    std::atomic<std::int64_t> received = 0;
    std::atomic<std::int64_t> announced = -1; // when the server told the length

    // Of the last answer, redirects left out.
    long statusCode = 0;
    WebHeaders responseHeaders; // the first is "Status", the whole line
    std::vector<std::uint8_t> bytes;
    std::string error; // why there is no whole answer

private:
    static std::size_t TakeBytes(char* data, std::size_t size, std::size_t count, void* transfer);
    static std::size_t TakeHeader(char* data, std::size_t size, std::size_t count, void* transfer);

    Order order;
    void* handle;
    void* headerList = nullptr;
    char errorText[256] = {};
    bool isTooLong = false;
};
