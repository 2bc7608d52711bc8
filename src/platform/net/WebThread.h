#pragma once

#include "platform/net/WebTransfer.h"

#include <mutex>
#include <thread>

// Carries the transfers of the main thread, all at the same time.
class WebThread {
public:
    static WebThread& Get();

    void Start(std::shared_ptr<WebTransfer> transfer);
    // After one was cancelled.
    void WakeUp();

private:
    WebThread();

    void Run(const std::stop_token& stop);
    void TakeWaiting();
    void FinishDone();
    void DropCanceled();

    void* multi;
    std::mutex mutex;
    std::vector<std::shared_ptr<WebTransfer>> waiting;
    std::vector<std::shared_ptr<WebTransfer>> running; // of the thread
    std::jthread thread;
};
