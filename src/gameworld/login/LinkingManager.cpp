#include "gameworld/login/LinkingManager.h"

#include "core/logger/NLog.h"
#include "login/networks/AccountManager.h"
#include "net/catalogue/LinkSNRequest.h"
#include "net/catalogue/UnlinkSNRequest.h"
#include "net/session/HandlerCode.h"
#include "net/session/Session.h"
#include "net/settings/ServerType.h"
#include "platform/base/Exception.h"

using namespace Kavrin::Communication;

template <class Response>
static void Send(int code, const ProtoObject& request, SocialNetworkType type,
                 LinkingManager::Handler<Response> handler) {
    Session::Instance()[ServerType::Gameworld]->Send(
        code, request, Bind([type, handler](int handlerCode, const ProtoObject& message) {
            handler(message.Is<Response>() ? message.As<Response>() : nullptr, handlerCode, type);
        }));
}

void LinkingManager::Link(SocialNetworkType type, const std::vector<std::string>& friendIds,
                          Handler<LinkSNResponse> handler, std::optional<std::string> customPayload) {
    if (!handler)
        throw InvalidOperationException("Handler for linking response was not provided.");
    const Ptr<AbstractSocialNetworkManager> manager = AccountManager::Instance().GetSocialNetworkManager(int(type));
    if (!manager)
        return NLog::FatalError("Manager doesn't exist.");
    const Ptr<ISocialNetworkUser> user = manager->LoggedInUser();
    if (!user)
        return NLog::FatalError("No user to perform linking/unlinking on.");
    SocialNetworkLoginInfo info;
    info.snId = user->Id;
    info.snType = type;
    info.validationData = user->ValidationData;
    LinkSNRequest request;
    request.loginInfo = std::move(info);
    request.customPayload = std::move(customPayload);
    request.friendSnIds = friendIds;
    Send<LinkSNResponse>(HandlerCode::LINK_REQUEST, std::move(request), type, std::move(handler));
}

void LinkingManager::Unlink(SocialNetworkType type, Handler<UnlinkSNResponse> handler,
                            std::optional<std::string> customPayload) {
    if (!handler)
        throw InvalidOperationException("Handler for unlinking response was not provided.");
    UnlinkSNRequest request;
    request.snType = type;
    request.customPayload = std::move(customPayload);
    Send<UnlinkSNResponse>(HandlerCode::UNLINK_REQUEST, std::move(request), type, std::move(handler));
}
