#pragma once

#include "net/transport/Connection.h"
#include "net/transport/HandlerList.h"

namespace Kavrin::Communication {

// A connection to a server, made anew with each Connect. Everything can be called on any thread, and only Flush waits for
// the network; what happens is told on the main thread.
class ICommunicator {
public:
    virtual ~ICommunicator() = default;

    virtual HandlerList<CommunicatorEvent>& EventDelegates() = 0;
    virtual bool IsConnected() const = 0;

    // In milliseconds. The first one counts from a message that wants an answer, or from the last bytes that came.
    virtual int RequestTimeoutMillis() const = 0;
    virtual void SetRequestTimeoutMillis(int value) = 0;
    virtual int ConnectTimeoutMillis() const = 0;
    virtual void SetConnectTimeoutMillis(int value) = 0;
    virtual bool UseNagle() const = 0;
    virtual void SetUseNagle(bool value) = 0;

    // Ends what there was. Told by ConnectFinished or ConnectFailed.
    virtual void Connect(const HostInfo& hostInfo, std::any context) = 0;
    // Waits until the other side has all that was sent, for a second at most.
    virtual void Flush() = 0;
    // Tells nothing. What hasn't been written yet may be lost.
    virtual void Disconnect() = 0;
    // Whether it is connected to this host and port.
    virtual bool IsCurrentHost(const HostInfo& hostData) const = 0;

    // Nothing happens while it isn't connected. Bytes travel without a header.
    virtual void Send(Ptr<Message> message) = 0;
    virtual void Send(std::string rawBytes) = 0;

    // Since it was made.
    virtual int ConnectionTimedOutCount() const = 0;
    virtual int ConnectionFailureCount() const = 0;
    virtual int SendFailedCount() const = 0;
    virtual int DnsResolveFailedCount() const = 0;
};

} // namespace Kavrin::Communication
