/*
 * Drives many transfers at once on one thread, through one multi handle. Start puts a transfer
 * into waiting under the mutex and wakes the loop, which moves it to running, lets the library
 * work, finishes what is done, drops what was cancelled and sleeps until something happens. Other
 * threads touch only waiting and the wake-up; running belongs to the loop and needs no lock.
 */
#include "platform/net/WebThread.h"

#include <curl/curl.h>

#include <cstdlib>

WebThread& WebThread::Get() {
    // Left undeleted, so that it is still there for the function that runs at exit.
    static WebThread& thread = *new WebThread;
    return thread;
}

WebThread::WebThread() : multi(curl_multi_init()), thread([this](const std::stop_token& stop) { Run(stop); }) {
    // The libraries that it uses clean up when the process ends.
    std::atexit([] {
        Get().thread.request_stop();
        Get().WakeUp();
        Get().thread.join();
    });
}

void WebThread::Start(std::shared_ptr<WebTransfer> transfer) {
    {
        const std::lock_guard lock(mutex);
        waiting.push_back(std::move(transfer));
    }
    WakeUp();
}

void WebThread::WakeUp() { curl_multi_wakeup(multi); }

void WebThread::Run(const std::stop_token& stop) {
    while (!stop.stop_requested()) {
        TakeWaiting();
        int count = 0;
        curl_multi_perform(multi, &count);
        FinishDone();
        DropCanceled();
        curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
    }
}

void WebThread::TakeWaiting() {
    std::vector<std::shared_ptr<WebTransfer>> added;
    {
        const std::lock_guard lock(mutex);
        added = std::exchange(waiting, {});
    }
    for (const auto& transfer : added) {
        curl_multi_add_handle(multi, transfer->Handle());
        running.push_back(transfer);
    }
}

void WebThread::FinishDone() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
        if (message->msg != CURLMSG_DONE)
            continue;
        // Removing the handle makes the message invalid, so both values are copied out first.
        CURL* const handle = message->easy_handle;
        const CURLcode result = message->data.result;
        curl_multi_remove_handle(multi, handle);
        const auto found = std::find_if(running.begin(), running.end(),
                                        [handle](const auto& transfer) { return transfer->Handle() == handle; });
        (*found)->Finish(result);
        running.erase(found);
    }
}

// Runs after FinishDone, so a cancelled transfer that ended in this round is still finished; one
// dropped here isn't.
void WebThread::DropCanceled() {
    std::erase_if(running, [this](const std::shared_ptr<WebTransfer>& transfer) {
        const bool isCanceled = transfer->isCanceled;
        if (isCanceled)
            curl_multi_remove_handle(multi, transfer->Handle());
        return isCanceled;
    });
}
