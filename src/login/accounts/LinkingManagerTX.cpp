#include "login/accounts/LinkingManagerTX.h"

#include "core/logger/NLog.h"
#include "login/networks/AccountManager.h"
#include "online/channel/SocketIOSession.h"
#include "platform/base/Exception.h"

using namespace Kavrin::Torvane;

namespace {

constexpr const char* LogTag = "Debug_Linking";

// An answer that can't be read is one without a status.
template <class Response>
void Ask(const char* event, const std::string& request, SocialNetworkType type, const LinkingManagerTX::Handler& handler) {
    SocketIOSession::Instance().Ask(
        event, request,
        [](const Response& response) { return LinkingManagerTX::Answer{response.status, response.snIdentities}; },
        Bind([type, handler](const LinkingManagerTX::Answer& answer) { handler(answer, type); }));
}

} // namespace

void LinkingManagerTX::Link(SocialNetworkType type, Handler handler) {
    if (!handler)
        throw InvalidOperationException("Handler for linking response was not provided.");
    const Ptr<AbstractSocialNetworkManager> manager = AccountManager::Instance().GetSocialNetworkManager(int(type));
    if (!manager) {
        NLog::FatalError("Manager doesn't exist.", LogTag);
        return handler({}, type);
    }
    const Ptr<ISocialNetworkUser> user = manager->LoggedInUser();
    if (!user) {
        NLog::FatalError("No user to perform linking/unlinking on.", LogTag);
        return handler({}, type);
    }
    const LinkSNRequest request{.snIdentity = {type, user->Id}, .forceLinking = true};
    Ask<LinkSNResponse>(MessageEvents::LinkSn, WriteRecordJson(request), type, handler);
}

void LinkingManagerTX::Unlink(const SnIdentity& identity, Handler handler) {
    if (!handler)
        throw InvalidOperationException("Handler for unlinking response was not provided.");
    Ask<UnlinkSNResponse>(MessageEvents::UnlinkSn, WriteRecordJson(UnlinkSNRequest{.snIdentity = identity}), identity.type, handler);
}
