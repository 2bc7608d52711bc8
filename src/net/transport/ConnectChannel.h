#pragma once

#include "net/transport/CommunicationChannel.h"

namespace Kavrin::Communication {

// Tries one address. Reports once, on the main thread: when it is connected, has failed or was given up.
class ConnectChannel final : public CommunicationChannel {
public:
    using Callback = std::function<void(const Ptr<ConnectChannel>& channel)>;

    ConnectChannel(Ptr<Socket> socket, Ptr<SocketInfo> socketInfo,
                   Callback successCallback, Callback failedCallback)
        : CommunicationChannel(std::move(socket), std::move(socketInfo), nullptr),
          successCallback(std::move(successCallback)), failedCallback(std::move(failedCallback)) {}

    const std::string& IPAddress() const { return channelSocket->Address(); }
    int Port() const { return socketInfo->HostInfo.Port; }
    const Ptr<Socket>& GetSocket() const { return channelSocket; }
    const Ptr<SocketInfo>& GetSocketInfo() const { return socketInfo; }

    void OnFailed();
    void Abort() { OnFailed(); }

    std::string ToString() const;

private:
    void Work() override;
    void OnSuccess();
    // False when it has reported before.
    bool Report(const Callback& callback);

    const Callback successCallback;
    const Callback failedCallback;
    std::atomic<bool> isDone = false;
};

} // namespace Kavrin::Communication
