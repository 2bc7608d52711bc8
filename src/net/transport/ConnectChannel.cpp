#include "net/transport/ConnectChannel.h"

#include "engine/frame/MainThreadInvoker.h"

#include <sstream>
#include <thread>

using Kavrin::Util::EngineLib::MainThreadInvoker;

namespace Kavrin::Communication {

void ConnectChannel::Work() {
    try {
        channelSocket->Connect(Port());
        OnSuccess();
    } catch (...) {
        OnFailed();
    }
}

void ConnectChannel::OnSuccess() {
    Report(successCallback);
}

void ConnectChannel::OnFailed() {
    if (Report(failedCallback))
        channelSocket->Close();
}

bool ConnectChannel::Report(const Callback& callback) {
    if (isDone.exchange(true))
        return false;
    SetWorking(false);
    const Ptr<ConnectChannel> self = std::static_pointer_cast<ConnectChannel>(shared_from_this());
    if (callback)
        MainThreadInvoker::InvokeOnNextUpdate([callback, self] { callback(self); });
    return true;
}

std::string ConnectChannel::ToString() const {
    std::ostringstream text;
    text << "ConnectChannel(ip=" << IPAddress() << ":" << Port();
    if (!MainThreadInvoker::AmIOnMainThread())
        text << ", threadId=" << std::this_thread::get_id();
    text << ")";
    return text.str();
}

} // namespace Kavrin::Communication
