/*
 * Ties a handler code to the types of its messages. Making a definition records the code in
 * HandlerCode and the type in the dictionary of SerializationStrategyZU, so that frames with this
 * code can be read; afterwards Send or Subscribe goes through the base to the session of a server.
 * A definition keeps no record of the requests it has sent.
 */
#pragma once

#include "net/session/HandlerDefinitionBase.h"
#include "net/session/SerializationStrategyZU.h"
#include "net/settings/ServerType.h"

namespace Kavrin::Communication {

// A request that servers answer.
template <class RequestType, class ResponseType>
class HandlerDefinition : public HandlerDefinitionBase {
public:
    using ResponseCallback = Callback<void(Ptr<ResponseType> response)>;

    explicit HandlerDefinition(int code, int defaultServerType = ServerType::Gameworld, bool canBeLost = false)
        : HandlerDefinitionBase(code, defaultServerType, canBeLost) {
        // Throws when the code has a type already, so there can be one definition for each code: a
        // second one with code 75 fails here.
        SerializationStrategyZU::RegisterResponseType(code, ProtoTypeOf<ResponseType>());
    }

    RequestType CreateRequest() const { return {}; }

    // Nothing happens while the session isn't connected. The callback may be none.
    void Send(RequestType request, ResponseCallback callback = nullptr) const {
        Send(std::move(request), std::move(callback), CheckedDefaultServerType());
    }
    void Send(RequestType request, ResponseCallback callback, int server) const {
        SendTo(server, std::move(request), Bind([callback](int, const ProtoObject& response) {
                   // The session hands over an untyped object; the caller's callback gets it as
                   // its ResponseType.
                   const Ptr<ResponseType> answer = response.template As<ResponseType>();
                   if (callback)
                       callback(answer);
               }));
    }
};

// What servers tell on their own.
template <class UnicastType>
class UnicastDefinition : public HandlerDefinitionBase {
public:
    // The false makes the code one that needs an acknowledgement, unless it's also defined
    // elsewhere as one that may get lost.
    explicit UnicastDefinition(int code, int defaultServerType = ServerType::Gameworld)
        : HandlerDefinitionBase(code, defaultServerType, false) {
        SerializationStrategyZU::RegisterResponseType(code, ProtoTypeOf<UnicastType>());
    }

    void Subscribe(OnReceive callback) const { SubscribeTo(std::move(callback)); }
    void Unsubscribe(const OnReceive& callback) const { UnsubscribeFrom(callback); }
    // As if it had come.
    void Simulate(const ProtoObject& proto) const { SimulateMessage(proto); }
};

} // namespace Kavrin::Communication
