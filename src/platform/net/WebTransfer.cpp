/*
 * Turns an order into a library request and gathers the answer. The constructor checks the headers
 * and sets the options. While a thread drives the handle, the library calls TakeHeader for the
 * header lines and TakeBytes for pieces of the body, and both find the object through the pointer
 * set as their data. Finish comes last and settles status and error before it raises isFinished.
 */
#include "platform/net/WebTransfer.h"

#include "platform/base/Exception.h"
#include "platform/base/Text.h"
#include "platform/scene/FrameLoop.h"

#include <curl/curl.h>

namespace {

constexpr long ConnectSeconds = 30;
constexpr long SilenceSeconds = 60;

void StartLibrary() {
    static const CURLcode result = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (result != CURLE_OK)
        throw IOException("The network can't be used");
}

bool HasLineBreak(const std::string& text) {
    // The length is given because the third character is a zero, where a plain literal would end.
    return text.find_first_of(std::string_view("\r\n\0", 3)) != text.npos;
}

} // namespace

WebTransfer::WebTransfer(Order wanted) : order(std::move(wanted)) {
    StartLibrary();
    curl_slist* list = nullptr;
    for (const auto& [name, value] : order.headers) {
        if (HasLineBreak(name) || HasLineBreak(value) || name.empty() || name.find(':') != name.npos) {
            // The destructor doesn't run when the constructor throws, so the list is freed here.
            curl_slist_free_all(list);
            throw ArgumentException("A web request can't have the header " + name, "headers");
        }
        // The library leaves out an empty one unless it is written like this.
        list = curl_slist_append(list, (value.empty() ? name + ";" : name + ": " + value).c_str());
    }
    // It would ask first whether a longer body is welcome, and wait a second for the answer.
    list = curl_slist_append(list, "Expect:");
    headerList = list;

    handle = curl_easy_init();
    curl_easy_setopt(handle, CURLOPT_URL, order.url.c_str());
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, list);
    if (order.isPost) {
        curl_easy_setopt(handle, CURLOPT_POST, 1L);
        // The library doesn't copy the body, so order has to keep it unchanged while the request
        // runs. With its size told, it may hold zero bytes.
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, order.body.data());
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(order.body.size()));
    }
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    // Who cancels it doesn't wait until the host's name is found.
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, ConnectSeconds);
    // Gives up after 60 seconds below 1 byte per second; a long download that keeps moving isn't
    // cut off.
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, SilenceSeconds);
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, errorText);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &TakeBytes);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, &TakeHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, this);
}

WebTransfer::~WebTransfer() {
    // The request still points to the list, so it goes first.
    curl_easy_cleanup(handle);
    curl_slist_free_all(static_cast<curl_slist*>(headerList));
}

void WebTransfer::Finish(int resultCode) {
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &statusCode);
    if (isTooLong)
        error = "The answer is longer than " + std::to_string(order.mostBytes) + " bytes";
    else if (resultCode != CURLE_OK)
        error = errorText[0] ? errorText : curl_easy_strerror(CURLcode(resultCode));
    // Has to stay behind the writes above: a thread that sees the flag then sees them too.
    isFinished.store(true, std::memory_order_release);
    FrameLoop::WakeUp();
}

std::size_t WebTransfer::TakeBytes(char* data, std::size_t size, std::size_t count, void* transfer) {
    WebTransfer& self = *static_cast<WebTransfer*>(transfer);
    const std::size_t length = size * count;
    // Counts only the bytes still held: with a limit of 100 and 90 held, 10 more are taken and 11
    // end the transfer. WebStream empties bytes as it goes, so its downloads may be longer in all.
    self.isTooLong = self.bytes.size() + length > self.order.mostBytes;
    if (self.isCanceled || self.isTooLong)
        return 0; // ends it with an error
    self.bytes.insert(self.bytes.end(), data, data + length);
    self.received += std::int64_t(length);
    return length;
}

std::size_t WebTransfer::TakeHeader(char* data, std::size_t size, std::size_t count, void* transfer) {
    WebTransfer& self = *static_cast<WebTransfer*>(transfer);
    const std::string_view line(data, size * count);
    const std::size_t colon = line.find(':');
    if (line.starts_with("HTTP/")) {
        // Each answer begins with its status line, so the headers of a redirect before it are
        // thrown away here.
        self.responseHeaders = {{"Status", std::string(Trim(line))}};
    } else if (colon != line.npos) {
        // Cut at the first colon, so a value with colons of its own stays whole.
        self.responseHeaders.emplace_back(Trim(line.substr(0, colon)), Trim(line.substr(colon + 1)));
    } else if (Trim(line).empty()) {
        curl_off_t length = -1;
        curl_easy_getinfo(self.handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
        self.announced = length;
    }
    return size * count;
}
