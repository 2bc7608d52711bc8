/*
 * Downloads on the reading thread itself, through a multi handle of its own. Read hands out the
 * bytes that came last and calls Wait once they are used up. Wait drops them and drives the
 * library until new ones come, the transfer ends or Stop is called from another thread.
 */
#include "platform/net/WebStream.h"

#include "platform/base/Exception.h"

#include <curl/curl.h>

#include <algorithm>

WebStream::WebStream(const std::string& url) : transfer({.url = url}), multi(curl_multi_init()) {
    curl_multi_add_handle(multi, transfer.Handle());
}

WebStream::~WebStream() {
    curl_multi_remove_handle(multi, transfer.Handle());
    curl_multi_cleanup(multi);
}

void WebStream::Stop() {
    // The flag goes first: a wake-up that came before it could let Wait poll again for up to a
    // second.
    transfer.isCanceled = true;
    curl_multi_wakeup(multi);
}

std::size_t WebStream::Read(std::span<std::uint8_t> target) {
    if (position == transfer.bytes.size())
        Wait();
    if (transfer.isCanceled)
        return 0;
    const std::size_t count = std::min(target.size(), transfer.bytes.size() - position);
    std::copy_n(transfer.bytes.data() + position, count, target.data());
    position += count;
    return count;
}

void WebStream::Wait() {
    transfer.bytes.clear();
    position = 0;
    while (transfer.bytes.empty() && !transfer.isFinished && !transfer.isCanceled) {
        int count = 0;
        curl_multi_perform(multi, &count);
        while (const CURLMsg* message = curl_multi_info_read(multi, &count))
            if (message->msg == CURLMSG_DONE)
                transfer.Finish(message->data.result);
        if (transfer.bytes.empty() && !transfer.isFinished)
            curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
    }
    if (transfer.isCanceled)
        return;
    if (!transfer.error.empty())
        throw IOException(transfer.error);
    // Finish reads it only at the end, but the first bytes come earlier.
    curl_easy_getinfo(transfer.Handle(), CURLINFO_RESPONSE_CODE, &transfer.statusCode);
    if (transfer.statusCode >= 400)
        throw IOException("The server answered " + transfer.responseHeaders.front().second);
}
