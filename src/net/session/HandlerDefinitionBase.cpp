/*
 * Carries out what the definitions offer by passing their code to a session, which is looked up by
 * server type at each call. Sending takes the server from the caller; subscribing, unsubscribing
 * and simulating take the default one and throw when it is NoDefaultServer.
 */
#include "net/session/HandlerDefinitionBase.h"

#include "net/session/HandlerCode.h"
#include "net/session/Session.h"

namespace Kavrin::Communication {

HandlerDefinitionBase::HandlerDefinitionBase(int code, int defaultServerType, bool canMessageBeLost)
    : Code(code), DefaultServerType(defaultServerType) {
    // May throw, as the first call of all fills the registry; then no definition comes about.
    HandlerCode::DefineCode(code, canMessageBeLost);
}

void HandlerDefinitionBase::ThrowExceltionIfDefaultServerNotSet() const {
    if (!IsDefaultServerSet())
        throw InvalidOperationException("Default server not set for handler " + std::to_string(Code));
}

void HandlerDefinitionBase::SendTo(int server, const ProtoObject& request, OnReceive handler) const {
    Session::Instance()[server]->Send(Code, request, std::move(handler));
}

void HandlerDefinitionBase::SubscribeTo(OnReceive callback) const {
    Session::Instance()[CheckedDefaultServerType()]->Subscribe(Code, std::move(callback));
}

void HandlerDefinitionBase::UnsubscribeFrom(const OnReceive& callback) const {
    Session::Instance()[CheckedDefaultServerType()]->Unsubscribe(Code, callback);
}

void HandlerDefinitionBase::SimulateMessage(const ProtoObject& proto) const {
    Session::Instance()[CheckedDefaultServerType()]->SimulateResponse(Code, MessageType::Broadcast, proto);
}

} // namespace Kavrin::Communication
