/*
 * Holds the code and default server of a definition, and gives the derived templates protected
 * ways to reach the session. It has no template parameters, so the calls to Session stay in the
 * .cpp and this header doesn't need to include it.
 */
#pragma once

#include "net/catalogue/ProtoObject.h"
#include "platform/base/Callback.h"

namespace Kavrin::Communication {

// A handler code together with the server that it belongs to.
class HandlerDefinitionBase {
public:
    using OnReceive = Callback<void(int handlerCode, const ProtoObject& message)>;

    static constexpr int NoDefaultServer = -1;

    const int Code;
    const int DefaultServerType;

protected:
    HandlerDefinitionBase(int code, int defaultServerType, bool canMessageBeLost);

    bool IsDefaultServerSet() const { return DefaultServerType != NoDefaultServer; }
    void ThrowExceltionIfDefaultServerNotSet() const;
    // Throws for NoDefaultServer, so that a default of -1 never gets to the session as an index.
    int CheckedDefaultServerType() const {
        ThrowExceltionIfDefaultServerNotSet();
        return DefaultServerType;
    }

    // On the server's session.
    void SendTo(int server, const ProtoObject& request, OnReceive handler) const;
    void SubscribeTo(OnReceive callback) const;
    void UnsubscribeFrom(const OnReceive& callback) const;
    void SimulateMessage(const ProtoObject& proto) const;
};

} // namespace Kavrin::Communication
