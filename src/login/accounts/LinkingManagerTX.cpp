#include "login/accounts/LinkingManagerTX.h"

#include "core/logger/NLog.h"
#include "login/networks/AccountManager.h"
#include "online/channel/SocketIOSession.h"
#include "platform/base/Exception.h"

using namespace Kavrin::Torvane;

namespace {

constexpr const char* LogTag = "Debug_Linking";

template <class Response>
SocketIOSession::Handler Reader(SocialNetworkType type, LinkingManagerTX::Handler handler) {
    return Bind([type, handler](const std::string& json) {
        LinkingManagerTX::Answer answer;
        try {
            auto response = ReadJson<Response>(json);
            answer = {response.status, std::move(response.snIdentities)};
        } catch (const std::exception& exception) {
            NLog::FatalError("The answer to an account's link can't be read", exception, LogTag);
        }
        handler(answer, type);
    });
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
    SocketIOSession::Instance().SendMessage(MessageEvents::LinkSn, WriteRecordJson(request),
                                            Reader<LinkSNResponse>(type, handler), true);
}

void LinkingManagerTX::Unlink(const SnIdentity& identity, Handler handler) {
    if (!handler)
        throw InvalidOperationException("Handler for unlinking response was not provided.");
    SocketIOSession::Instance().SendMessage(MessageEvents::UnlinkSn,
                                            WriteRecordJson(UnlinkSNRequest{.snIdentity = identity}),
                                            Reader<UnlinkSNResponse>(identity.type, handler), true);
}
